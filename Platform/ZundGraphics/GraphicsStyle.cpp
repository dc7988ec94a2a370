#include "ZundGraphics/GraphicsStyle.h"
