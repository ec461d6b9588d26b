/*
 * Writes chosen user functions into a project's XML tree and reads them back. Both directions go
 * through the same two arrays, which pair an attribute with a getter and a setter, so an entry
 * added there is saved and loaded alike. Only opStartIdx and numOps tie a function to its
 * operators, whose ids are slots of the pool and not places within the function. Loading clears
 * the table first and ignores elements with an id outside it.
 */
#include "Application/userLogic/userFunctionsXml.h"

#include "Application/userLogic/userFunctions.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/helpers/xmlHelpers.h"

namespace {

using Function = eUserFunctionRecord;
using Operator = eUserOperatorRecord;

/// A number of a record, under the name of its attribute. Fields keep the low bits of what is stored.
template <typename Record>
struct Field {
    // Functions instead of member pointers, because a bit-field has no address.
    const char* attribute;
    int (*get)(const Record&);
    void (*set)(Record&, long);
};

// The setters narrow without a check: a numOps of 33 lands in 5 bits as 1.
constexpr Field<Function> functionFields[] = {
    {"output", [](const Function& f) -> int { return f.output; }, [](Function& f, long v) { f.output = v; }},
    {"value", [](const Function& f) -> int { return f.value; }, [](Function& f, long v) { f.value = v; }},
    {"opStartIdx", [](const Function& f) -> int { return f.firstOperator; },
     [](Function& f, long v) { f.firstOperator = v; }},
    {"numOps", [](const Function& f) -> int { return f.operatorCount; },
     [](Function& f, long v) { f.operatorCount = v; }},
    {"action", [](const Function& f) -> int { return f.action; }, [](Function& f, long v) { f.action = v; }},
    {"invert", [](const Function& f) -> int { return f.invert; }, [](Function& f, long v) { f.invert = v; }},
};

// The attributes timeOn and timeOff are the raw bits of the two delays, whatever the operation
// keeps there. For a plain delay, 10 means 1.0 s.
constexpr Field<Operator> operatorFields[] = {
    {"value", [](const Operator& o) -> int { return o.value; }, [](Operator& o, long v) { o.value = v; }},
    {"channelIdx", [](const Operator& o) -> int { return o.channel; },
     [](Operator& o, long v) { o.channel = v; }},
    {"timeOn", [](const Operator& o) -> int { return o.trueDelay; },
     [](Operator& o, long v) { o.trueDelay = v; }},
    {"timeOff", [](const Operator& o) -> int { return o.falseDelay; },
     [](Operator& o, long v) { o.falseDelay = v; }},
    {"flags", [](const Operator& o) -> int { return o.inUse | o.spare << 1; },
     [](Operator& o, long v) {
         // Bit 0 is inUse and bit 1 is spare; each assignment keeps only the lowest bit. Flags of
         // 2 thus give inUse 0 and spare 1.
         o.inUse = v;
         o.spare = v >> 1;
     }},
    {"operator", [](const Operator& o) -> int { return o.operation; },
     [](Operator& o, long v) { o.operation = v; }},
    {"orGroup", [](const Operator& o) -> int { return o.orGroup; },
     [](Operator& o, long v) { o.orGroup = v; }},
};

// The size of the array is deduced, so a longer list of fields needs no change here or in read.
template <typename Record, std::size_t count>
void write(wxXmlNode* element, const Record& record, const Field<Record> (&fields)[count]) {
    for (const Field<Record>& field : fields)
        addNumber(element, field.attribute, field.get(record));
}

/// A missing attribute reads 0; one that is no number leaves the field as it is.
template <typename Record, std::size_t count>
void read(const wxXmlNode& element, Record& record, const Field<Record> (&fields)[count]) {
    // Set only after a successful conversion, so no field receives the number of the one before
    // it.
    long value = 0;
    for (const Field<Record>& field : fields)
        if (element.GetAttribute(field.attribute, "0").ToCLong(&value)) field.set(record, value);
}

} // namespace

void saveUserFunctions(const eUserFunctions& functions, wxXmlNode& root, const std::set<int>& indexes) {
    // The set delivers the indexes in ascending order and without duplicates; those outside the
    // table are dropped. They are collected first so that no empty element is added to the root.
    std::vector<int> written;
    for (const int n : indexes)
        if (n >= 0 && n < eUserFunctionsTable::functionCount) written.push_back(n);
    if (!functions.isBound() || written.empty()) return;

    wxXmlNode* list = addXmlChild(&root, "userFunctions");
    list->AddAttribute("ver", "1");
    for (const int n : written) {
        wxXmlNode* element = addXmlChild(list, "function");
        addNumber(element, "id", n);
        // A blank ECU's names can hold control characters, which no XML reader takes back.
        element->AddAttribute("name", withoutControls(functions.functionName(n)));
        write(element, functions.function(n), functionFields);
    }
    for (const int n : written) {
        // operatorCount is limited to the pool, so operatorAt stays within it even if the stored
        // count promises more.
        for (int i = 0; i < functions.operatorCount(n); ++i) {
            wxXmlNode* element = addXmlChild(list, "operator");
            // The slot in the pool: the second operator of a function that starts at 4 has the id
            // 5. Loading puts it back there, where opStartIdx expects it.
            addNumber(element, "id", functions.function(n).firstOperator + i);
            write(element, functions.operatorAt(n, i), operatorFields);
        }
    }
}

void loadUserFunctions(eUserFunctions& functions, const wxXmlNode& root) {
    if (!functions.isBound()) return;
    eUserFunctionsTable& table = functions.table();
    // Functions and operators that the file does not mention must not survive from before. Slots
    // stay as they were saved, so a file with only some functions can leave zeroed gaps in the
    // pool; the next packPool closes them.
    table = {};
    for (const wxXmlNode& element : XmlChildren(findXmlChild(&root, "userFunctions"))) {
        const long id = attributeAsLong(&element, "id", 0);
        if (element.GetName() == "function" && id >= 0 && id < std::ssize(table.functions)) {
            // Cuts the name to the 8 characters of its field. The name is not among
            // functionFields, as those hold numbers only.
            functions.setFunctionName(static_cast<int>(id), element.GetAttribute("name", ""));
            read(element, table.functions[id], functionFields);
        } else if (element.GetName() == "operator" && id >= 0 && id < std::ssize(table.operators)) {
            read(element, table.operators[id], operatorFields);
        }
    }
}
