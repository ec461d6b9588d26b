// The judge of the generated structures is a C compiler: a program built from them reads random images and
// frames, and has to find in every field what the client finds.

#include "Application/liveData/liveData.h"
#include "Core/export/sourceExport.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>

#include <random>

namespace {

/// The firmware's own basic types. Its processor aligns nothing.
constexpr char firmwareTypes[] = R"(
    #include <stdbool.h>
    #include <stddef.h>
    #include <stdio.h>
    #include <string.h>
    #pragma pack(1)
    typedef unsigned char ubyte, u12;
    typedef signed char sbyte, percent7;
    typedef unsigned short word;
    typedef short sword;
    #define EXPECT(what, value) if ((long)(what) != (value)) printf("%s is %ld, not %ld\n", #what, (long)(what), (long)(value));
)";

// The parameter is the firmware version. A test fills an image, collects C statements in checks,
// and hands these with the headers to complaints, which compiles and runs them. An empty answer
// means that both sides agree.
class CompiledHeaders : public testing::TestWithParam<int> {
protected:
    /// Fills the bytes at random, and a C variable of this type with the same.
    void fill(std::span<std::uint8_t> bytes, const char* type, const char* name) {
        // Declares the variable in the C program, so this has to come before the expectations that
        // name it.
        checks << type << ' ' << name << "; memcpy(&" << name << ", (ubyte[]){";
        for (std::uint8_t& byte : bytes)
            checks << int{byte = random()} << ',';
        // The size is compared as well, which catches fields missing at the end.
        checks << "}, " << bytes.size() << ");\nEXPECT(sizeof " << name << ", " << bytes.size() << ")\n";
    }

    void expect(const wxString& expression, int value) {
        checks << "EXPECT(" << expression << ", " << value << ")\n";
    }

    // The client's raw value includes the entry's offset, the C field does not, so it is taken
    // off. A percent7 is scaled and cut to a whole number: a stored 64 becomes 50.39 and then 50.
    // A one-bit bool is a bit field without an address, so it is read as a member.
    void expectField(const wxString& member, const eMemoryMapEntry& entry, int raw) {
        if (entry.getType() == "bool" && entry.bitWidth() != 1) // any byte is true
            expect("*(ubyte*)&" + member, raw);
        else if (entry.storage() == Storage::percent7)
            expect("(int)(" + member + " * (100.0f / 127))", raw - entry.offset);
        else
            expect(member, raw - entry.offset);
    }

    /// What compiler and program have to say.
    wxString complaints(const GeneratedFiles& headers) {
        // The types and the packing have to come before the headers, whose structures are laid out
        // by them.
        wxString source = firmwareTypes;
        for (const GeneratedFile& header : headers)
            source << "#include \"" << foundation.folder.write(header.name, header.text.utf8_string())
                   << "\"\n";
        foundation.folder.write("judge.c", (source << "int main() {\n" << checks << "}\n").utf8_string());
        // Warnings count as errors. Messages of the compiler and of the program end up in the same
        // file.
        const wxString command = "cd '" + foundation.folder.path() +
                                 "' && (gcc -std=gnu11 -Werror judge.c -o judge && ./judge) >said 2>&1";
        // Shows only whether the program was built and ran: main returns 0 even after mismatches,
        // which are told by the text alone.
        EXPECT_EQ(std::system(command.utf8_str()), 0);
        // One field out of place shifts those behind it, so the text is cut to a readable length.
        return fileContent(foundation.folder.path("said")).Left(4000);
    }

    TestFoundation foundation;
    // Seeded with the version, so a failure can be repeated.
    std::mt19937 random{static_cast<unsigned>(GetParam())};
    wxString checks;
};

TEST_P(CompiledHeaders, VariablesAndTablesLieWhereTheClientHasThem) {
    eMemoryMap map;
    loadDelivered(map, GetParam());

    fill(std::span(map.variablesImage).first(map.variableSize()), "eVariables", "v");
    for (const eMemoryMapEntry& variable : map.variables()) {
        // C allows neither offsetof nor sizeof on a bit field. Its place is checked through its
        // value alone.
        if (!variable.bitWidth()) {
            expect("offsetof(eVariables, " + variable.name + ")", variable.byteOffset);
            expect("sizeof v." + variable.name, variable.getStorageSize());
        }
        if (isNumberStorage(variable.storage()))
            expectField("v." + variable.name, variable, variable.getRawValue());
    }

    fill(std::span(map.tablesImage).first(map.tablesSize()), "eTables", "t");
    for (const eMemoryMapTblEntry& table : map.tables()) {
        expect("offsetof(eTables, " + table.name + ")", table.byteOffset);
        expect("sizeof t." + table.name, table.getByteSize());
        // The last cell stands for the table: with 4 by 3 cells, element 11 has to be column 3 of
        // row 2. For u12 the C type is a single byte, so an element need not be a cell.
        if (table.storage() != Storage::u12)
            expectField(wxString::Format("t.%s[%d]", table.name, table.cellCount() - 1), table,
                        table.getRawCell(table.width - 1, table.height - 1));
    }

    EXPECT_EQ(complaints(buildCMemoryMap(map)), "");
}

TEST_P(CompiledHeaders, ChannelsLieWhereTheClientHasThem) {
    eMemoryMap memory;
    const ProgramObject<eMemoryMap> installed(memory);
    eLogMap map;
    ASSERT_TRUE(map.parseXMLFile(foundation.program.liveDefinition(GetParam())));

    eLogFrame frame;
    fill(std::span(frame.bytes).first(map.frameSize()), "eLogStructure", "f");
    // The first sample has the plain name, later ones count from 2: three samples of x are x, x_2
    // and x_3.
    for (const eLogMapEntry& channel : map.channels())
        for (int sample = 0; sample < channel.elementCount; ++sample)
            expectField("f." + channel.name + (sample ? wxString::Format("_%d", sample + 1) : ""), channel,
                        channel.rawValueIn(frame.bytes, sample));

    EXPECT_EQ(complaints({logStructureHeader(map)}), "");
}

INSTANTIATE_TEST_SUITE_P(Delivered, CompiledHeaders, testing::Values(3070, newestFirmwareVersion));

} // namespace
