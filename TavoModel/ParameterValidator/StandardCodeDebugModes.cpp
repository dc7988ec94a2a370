/*
 * Defines two debug switches of the module group at namespace scope, so both are constructed
 * during static initialization, one for standard parameters, one for shared graphics.
 */
#include "TavoModel/MepElement/DebugModes.h"

namespace tavo
{
    zund::DebugMode ReportStandardCodeParameterDefiniton(L"ReportStandardCodeParameterDefiniton", L"协同测试-定义标准参数", zund::DebugModeGroup::Module, L"",
                                                         L"2020-05-21", L"创建机电构建时定义标准参数，用于测试数据协同");
    zund::DebugMode DisableShareGRepForMEPElements(L"DisableShareGRepForMEPElements", L"【机电】关闭机电管道GRep共享机制", zund::DebugModeGroup::Module, L"",
                                                   L"2021-03-23", L"关闭机电水管、风管、桥架和线管的GRep共享模式");
}
