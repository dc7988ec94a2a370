/*
 * Defines the debug modes and performance timers of the network update as global objects, set up
 * when the module is loaded. Two timers are tied to a debug mode, and the others hang below them
 * as a tree, so that the time of an update can be split into its steps. The order of the
 * definitions matters, as each link uses a parent timer defined further up.
 */
#include "TavoModel/MepElement/DebugModes.h"

using ruk::TavoPerformanceTimer;
using zund::DebugMode;
using zund::DebugModeGroup;

namespace tavo
{
    namespace
    {
        // Has no data: it exists so that its constructor runs AddSubtimer during static
        // initialisation, where a plain call can't stand at namespace scope.
        struct SubtimerLink
        {
            SubtimerLink(TavoPerformanceTimer& parent, TavoPerformanceTimer& child) { parent.AddSubtimer(&child); }
        };
    } // namespace

    DebugMode PerformanceTest(L"PerformanceTest", L"【机电】测试管件创建与更新性能", DebugModeGroup::Module, L"", L"2021/04/24",
                              L"开启此mode，将会在打开文件时测试管件创建与更新性能。");
    DebugMode CloseAutoConnectInUpdateNetwork(L"CloseAutoConnectInUpdateNetwork", L"【机电】管网更新过程中不调用自动连接", DebugModeGroup::Module, L"",
                                              L"2021-07-27", L"开启此mode，管网更新过程中不调用自动连接。");
    DebugMode UpdateNetworkShadow(L"UpdateNetworkShadow", L"UpdateNetworkShadow", DebugModeGroup::Timer, L"", L"2021-07-29",
                                  L"Performance test of UpdateNetworkShadow");

// A timer, and its link to the timer above it.
#define SUBTIMER(Name, Parent)                                                                                                                                 \
    TavoPerformanceTimer Name##Timer(L"" #Name, nullptr);                                                                                                      \
    static const SubtimerLink s_##Name##Link(Parent##Timer, Name##Timer);

    // Written out because it takes a debug mode and has no parent. Its name must end in Timer,
    // since the macro builds the parent's name from Parent##Timer.
    TavoPerformanceTimer UpdateNetworkShadowTimer(L"UpdateNetworkShadow", &UpdateNetworkShadow);
    // Gives InitGraphTimer and s_InitGraphLink. Objects of one source file are initialised from
    // top to bottom, so the parent is ready when the link is made; a line moved above its parent
    // would not compile.
    SUBTIMER(InitGraph, UpdateNetworkShadow)
    SUBTIMER(InitGrepStyle, UpdateNetworkShadow)
    SUBTIMER(GenerateGraphicsMepInstance, UpdateNetworkShadow)
    SUBTIMER(GenerateGraphicsMepCurve, UpdateNetworkShadow)

    DebugMode CloseNetworkUpdater(L"CloseNetworkUpdater", L"【机电】关闭管网更新逻辑", DebugModeGroup::Module, L"", L"2020/10/21",
                                  L"开启此mode，关闭管网更新逻辑逻辑。");
    DebugMode DealWithCrossFitting(L"DealWithCrossFitting", L"【机电】开启跨管件管网更新逻辑", DebugModeGroup::Module, L"", L"2020/10/13",
                                   L"开启此mode，开启跨管件管网更新逻辑。");
    DebugMode CloseTavoCalculator(L"CloseTavoCalculator", L"【机电】关闭计算器逻辑", DebugModeGroup::Module, L"", L"2021/11/05",
                                  L"开启此mode，关闭计算器逻辑。");
    DebugMode UpdateNetworkAll(L"UpdateNetworkAll", L"UpdateNetworkAll", DebugModeGroup::Timer, L"", L"2021-07-27", L"Performance test of UpdateNetwork");

    TavoPerformanceTimer UpdateNetworkAllTimer(L"UpdateNetworkAll", &UpdateNetworkAll);
    // Update and Adjust are parents themselves further down. CreateElbow, for example, lies below
    // CreateFitting, NetworkGraphRebuild, Adjust and UpdateNetworkAll.
    SUBTIMER(Update, UpdateNetworkAll)
    SUBTIMER(Adjust, UpdateNetworkAll)
    SUBTIMER(Regenerate, UpdateNetworkAll)
    SUBTIMER(UpdateInit1, Update)
    SUBTIMER(UpdateInit2, Update)
    SUBTIMER(RealUpdate, Update)
    SUBTIMER(NetworkGraphInit, Adjust)
    SUBTIMER(NetworkGraphAdjust, Adjust)
    SUBTIMER(NetworkGraphRebuild, Adjust)
    SUBTIMER(Disconnect, NetworkGraphRebuild)
    SUBTIMER(CreateCurve, NetworkGraphRebuild)
    SUBTIMER(CreateFitting, NetworkGraphRebuild)
    SUBTIMER(DeleteElements, NetworkGraphRebuild)
    SUBTIMER(CreateTransition, CreateFitting)
    SUBTIMER(CreateElbow, CreateFitting)
    SUBTIMER(CreateTee, CreateFitting)
    SUBTIMER(CreateCross, CreateFitting)
} // namespace tavo
