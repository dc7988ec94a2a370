// The switches by which the host changes the module's behaviour at run time, and the timers of the network updater.
// Each is defined in the folder that it belongs to; `IsOn` is read at every use and never written here.
#pragma once

#include "TavoCommonData/TavoPerformanceTimer.h"
#include "ZundFoundation/Debug.h"

namespace tavo
{
    // DocUpgrate
    extern zund::DebugMode FamilyUpdate;

    // GRepNode
    extern zund::DebugMode GRepNodeIdTextShowEdgeInFine;
    extern zund::DebugMode GRepNodeIdTextShowFaceInFine;
    extern zund::DebugMode SimplifyConnectedFace;

    // MepInstance
    extern zund::DebugMode EnableShareModelViewGRepForMEPElements;

    // NetworkUpdater
    extern zund::DebugMode PerformanceTest;
    extern zund::DebugMode CloseAutoConnectInUpdateNetwork;
    extern zund::DebugMode UpdateNetworkShadow;
    extern zund::DebugMode CloseNetworkUpdater;
    extern zund::DebugMode DealWithCrossFitting;
    extern zund::DebugMode CloseTavoCalculator;
    extern zund::DebugMode UpdateNetworkAll;

    // ParameterValidator
    extern zund::DebugMode ReportStandardCodeParameterDefiniton;
    extern zund::DebugMode DisableShareGRepForMEPElements;

    // NetworkUpdater: the drag preview's timers, then those of a network update; each tree below its root.
    extern ruk::TavoPerformanceTimer UpdateNetworkShadowTimer, InitGraphTimer, InitGrepStyleTimer, GenerateGraphicsMepInstanceTimer,
        GenerateGraphicsMepCurveTimer;
    extern ruk::TavoPerformanceTimer UpdateNetworkAllTimer, UpdateTimer, AdjustTimer, RegenerateTimer, UpdateInit1Timer, UpdateInit2Timer, RealUpdateTimer,
        NetworkGraphInitTimer, NetworkGraphAdjustTimer, NetworkGraphRebuildTimer, DisconnectTimer, CreateCurveTimer, CreateFittingTimer, DeleteElementsTimer,
        CreateTransitionTimer, CreateElbowTimer, CreateTeeTimer, CreateCrossTimer;
} // namespace tavo
