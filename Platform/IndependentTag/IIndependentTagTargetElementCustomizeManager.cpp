/*
 * Defines the shared manager pointer, constant-initialised to null before any dynamic initialiser
 * runs.
 */
#include "IndependentTag/IIndependentTagTargetElementCustomizeManager.h"

constinit tag::IIndependentTagTargetElementCustomizeManager* tag::IIndependentTagTargetElementCustomizeManager::m_pFactory = nullptr;
