#include "ZundGraphics/GraphicsNodes.h"
#include "ZundGraphics/GraphicsStyle.h"
