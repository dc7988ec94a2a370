// A small plant with fields of every persisted type.
#pragma once

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundMath/Coordinate3d.h"

// A persisted field that tests may read and write.
#define PLANT_FIELD(Type, Name, ...)                                                                                                                           \
    ZUND_PROPERTY(Type, Name, __VA_ARGS__)                                                                                                                     \
public:                                                                                                                                                        \
    Type& Name()                                                                                                                                               \
    {                                                                                                                                                          \
        return m_##Name;                                                                                                                                       \
    }

namespace plant
{
    // What the owning fields hold. The field type doesn't tell the concrete class, so that has to
    // come from the saved object.
    class IPart : public zund::IDbObject
    {
        ZUND_OBJECT(plant::IPart, zund::IDbObject)
    };

    // A part that can hold another part in Inner, which allows chains of any depth. Persistence
    // comes from the first base, and IPart is named to the macro as a further interface. The tests
    // of the text form repeat this class id in their class table, so the two must be changed
    // together.
    class Valve final : public zund::NdbObjectSchematic, public IPart
    {
        ZUND_PERSISTED(plant::Valve, zund::NdbObjectSchematic, "0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0001", IPart)
        PLANT_FIELD(std::wstring, Label)
        PLANT_FIELD(zund::ElementId, SystemId)
        PLANT_FIELD(zund::OwnerPtr<IPart>, Inner)

    public:
        // Takes over the inner part. Without further arguments the valve has the system id -1 and
        // nothing inside.
        static zund::OwnerPtr<Valve> Make(const std::wstring& label, int64_t systemId = -1, zund::OwnerPtr<IPart> inner = nullptr)
        {
            auto valve = std::make_unique<Valve>();
            valve->m_Label = label;
            valve->m_SystemId = zund::ElementId(systemId);
            valve->m_Inner = std::move(inner);
            return valve;
        }
    };

    // Embedded by value; also the key of a hash map.
    class Spot final : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(plant::Spot, zund::NdbObjectSchematic, "0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0002")
        PLANT_FIELD(zund::ElementId, LevelId)
        PLANT_FIELD(zund::NdbVector<double>, Heights)

    public:
        // Has to be declared, since the constructor below would otherwise suppress it, and fields
        // without arguments, such as those in a new list, start from it.
        Spot() = default;
        Spot(int64_t levelId, std::vector<double> heights) : m_LevelId(levelId), m_Heights(std::move(heights)) {}
        bool operator==(const Spot& other) const { return m_LevelId == other.m_LevelId && m_Heights == other.m_Heights; }
    };
    // Hashes the level only, which agrees with operator==, as equal spots have equal levels. Spots
    // on one level with different heights collide and are told apart by comparing. A key whose
    // LevelId changes has to be put into the map anew, or it can't be found under its new hash.
    struct SpotHash
    {
        // The accessor is non-const, hence the cast; the spot is only read.
        size_t operator()(const Spot& spot) const { return std::hash<zund::ElementId>()(const_cast<Spot&>(spot).LevelId()); }
    };

    // Air is negative, so the sign has to survive saving as well.
    enum class EnMedium : int32_t
    {
        Water,
        Air = -7
    };

    // Orders numbers but treats those within the tolerance as equal: with 0.5, neither of 10.0 and
    // 10.4 is less than the other. This does not carry over: 10.4 also equals 10.8, yet 10.0 is
    // less than 10.8. Values in a set should therefore lie in groups clearly apart. The tolerance
    // belongs to the comparer object, so a set that is copied or loaded must keep its comparer, or
    // it falls back to 0.
    struct NearlyLess
    {
        double Tolerance = 0;
        bool operator()(double a, double b) const { return a < b - Tolerance; }
    };
    using SizeSet = zund::NdbSet<double, NearlyLess>;
    using LabelMap = zund::NdbMap<zund::ElementId, zund::NdbVector<std::wstring>>;
    using PartMap = zund::NdbMap<std::wstring, zund::OwnerPtr<IPart>>;
    using FlowMap = zund::NdbUnorderedMap<Spot, double, SpotHash>;

    // Parent with two fields whose defaults are not empty. A stored object that lacks them keeps
    // "room" and the "main" valve.
    class Room : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(plant::Room, zund::NdbObjectSchematic, "0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0003")
        PLANT_FIELD(std::wstring, Name, L"room")
        PLANT_FIELD(zund::OwnerPtr<Valve>, MainValve, Valve::Make(L"main"))
    };

    // The order and number of the fields are part of the tests: they expect 19 own fields, Parts
    // at index 12, and Routes right behind Parts in the text. A new field has to be matched there.
    // The class id is repeated in the class table of the upgrade tests.
    class Plant final : public Room
    {
        ZUND_PERSISTED(plant::Plant, plant::Room, "0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0004")
        PLANT_FIELD(bool, IsOpen)
        PLANT_FIELD(uint8_t, Byte)
        PLANT_FIELD(int32_t, Count)
        PLANT_FIELD(int64_t, Ticks)
        PLANT_FIELD(uint64_t, Mask)
        PLANT_FIELD(EnMedium, Medium)
        PLANT_FIELD(double, Flow, 1.5)
        PLANT_FIELD(zund::UniIdentity, Category)
        PLANT_FIELD(zund::Color, Paint)
        PLANT_FIELD(zund::Vector3d, Direction)
        PLANT_FIELD(zund::Coordinate3d, Frame)
        PLANT_FIELD(Spot, Entrance, 5, std::vector<double>{1.0, 2.0})
        PLANT_FIELD(zund::NdbVector<zund::OwnerPtr<IPart>>, Parts)
        PLANT_FIELD(zund::NdbVector<zund::NdbVector<Spot>>, Routes)
        PLANT_FIELD(SizeSet, Sizes, NearlyLess{0.5})
        PLANT_FIELD(LabelMap, Labels)
        PLANT_FIELD(PartMap, PartsByLabel)
        PLANT_FIELD(FlowMap, Flows)
        PLANT_FIELD(zund::IDocument*, Document)

    public:
        // Fills the fields of Room and Plant except Document, which keeps its initial value.
        static zund::OwnerPtr<Plant> MakeFull();
    };

    std::string ToText(const zund::NdbObject& object); // its saved form
    // Returns "none" for a part that is not a Valve.
    std::wstring LabelOf(const IPart* part);
} // namespace plant
