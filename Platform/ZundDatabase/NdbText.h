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
            std::vector<NdbName> Names; // of the properties of the object that was read last: the next one has mostly the same
        };

        NdbTextReader();
        ~NdbTextReader();

        bool ReadClassTable(std::string_view line); // a further one adds to what is known
        const std::unordered_map<std::string, Class>& GetClasses() const { return m_Classes; } // by name
        // With `lastProperty`, an object is read only as far as that property of it: enough to know its class and its id.
        std::optional<NdbValue> Read(std::string_view line, const wchar_t* lastProperty = nullptr);
        const std::string& GetError() const { return m_Error; } // why the last reading failed

    private:
        class Parser;

        std::unique_ptr<Parser> m_pParser;
        std::unordered_map<std::string, Class> m_Classes;
        std::unordered_map<std::string, NdbName> m_Names; // of properties met before
        std::string m_Error;
    };
} // namespace zund
