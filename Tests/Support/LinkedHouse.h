// A project that shows a building from another file, with one curve in it. However the building is placed, that curve lies where it is told to.
#pragma once

#include "Support/ProjectDocument.h"
#include "Support/RunOfCurves.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/LinkedDocuments.h"

namespace sample
{
    template <class Kind>
    struct LinkedHouse : Kind
    {
        LinkedHouse(const zund::Vector3d& start, const zund::Vector3d& end, const zund::Matrix4d& place = {}, double scale = 1)
        {
            Load(start, end, place, scale);
            this->Change([&] {
                zund::ILinkDocumentElement* const link = zund::ILinkDocumentElement::Create(*this, zund::ILinkDocumentType::Create(*this, L"house"), *House);
                link->SetLinkTransform(place);
                LinkId = link->GetElementId();
                ProxyId = zund::ILinkElementProxy::Create(link, CurveId)->GetElementId();
            });
        }

        // The file, revised; to be shown by the link.
        void Load(const zund::Vector3d& start, const zund::Vector3d& end, const zund::Matrix4d& place = {}, double scale = 1)
        {
            const auto toFile = [&](const zund::Vector3d& point) {
                const zund::Vector3d way = point - place.GetTranslation();
                return zund::Vector3d(way.Dot(place.GetX()), way.Dot(place.GetY()), way.Dot(place.GetZ()));
            };
            Kind file;
            CurveId = file.Draw(toFile(start), toFile(end), scale)->GetElement()->GetElementId();
            House = std::make_unique<ProjectDocument>(ProjectDocument::SaveAndOpen(file, true));
        }

        zund::ILinkDocumentElement* GetLink() const { return zund::ObjectCast<zund::ILinkDocumentElement>((*this)->GetElement(LinkId)); }
        tavo::IMepCurve* GetLinkedCurve() const { return tavo::TavoAndZundElementConverter::ToMepCurve((*House)->GetElement(CurveId)); }

        std::unique_ptr<ProjectDocument> House;
        zund::ElementId CurveId, LinkId, ProxyId;
    };
} // namespace sample
