#include "ZundModel/IModelView.h"
#include "ZundModel/IElementShapeHandle.h"
#include "ZundModel/LinkedDocuments.h"
#include "ZundModel/InstanceViewSpecificShapeComponent.h"
