// How every instance of a product family begins: fittings, devices, hangers and openings.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    // An instance of the family with its data, its place, its storey and its view shape. The kind attaches its own components.
    // Null, and nothing left in the document, when it fails.
    zund::IInstance* CreateMepInstance(const MepInstanceInput& input, const std::wstring& name, const zund::UniIdentity& implementationUid,
                                       zund::OwnerPtr<IMepInstance> data);
} // namespace tavo
