// Stored values as text that people can read and write, each on one line:
//
//     {"Class":"Pipe","Diameter":100.0,"MepSystemId":-1,"Connectors":[{"Class":"Connector","Origin":[0.0,0.0,2800.0]}]}
//
// An object names its class first. What that name stands for is said once for each document, in class tables:
//
//     {"Connector":{"Id":"{...}","Version":1},"Pipe":{"Id":"{...}","Version":3}}
//
// Numbers with a point or an exponent are doubles, others are integers. {"Number":"inf"}, "-inf" and "nan" are doubles too.
#pragma once

#include <map>
#include <string_view>
#include <unordered_map>

#include "ZundDatabase/NdbValue.h"

namespace zund
{
    class NdbTextWriter
    {
    public:
        // Appends the value, without an end of line. False when it is nested more deeply than can be read back.
        bool Write(const NdbValue& value, std::string& text);
        std::string TakeClassTable(); // of the classes that came up since it was taken last; empty without any
        size_t GetClassCount() const { return m_ClassNames.size(); } // of all that came up

    private:
        const std::string& GetClassName(const ClassId& classId, unsigned version);

        std::map<std::pair<ClassId, unsigned>, std::string> m_ClassNames;
        std::map<std::string, std::pair<ClassId, unsigned>> m_NewClasses;
        size_t m_Depth = 0;
    };

    class NdbTextReader
    {
    public:
        struct Class
        {
            ClassId Id;
            unsigned Version = 1;
            NdbValue LastObject; // that was read for itself
        };

        struct NameHash : std::hash<std::string_view>
        {
            using is_transparent = void;
        };
        template <class T>
        using ByName = std::unordered_map<std::string, T, NameHash, std::equal_to<>>;

        NdbTextReader();
        ~NdbTextReader();

        bool ReadClassTable(std::string_view line); // a further one adds to what is known
        const ByName<Class>& GetClasses() const { return m_Classes; }
        const NdbValue* Read(std::string_view line); // there until the next reading; null for a damaged text
        const std::string& GetError() const { return m_Error; } // why the last reading failed

    private:
        class Parser;

        std::unique_ptr<Parser> m_pParser;
        ByName<Class> m_Classes;
        ByName<NdbName> m_Names; // of properties met before
        std::string m_Error;
    };
} // namespace zund
