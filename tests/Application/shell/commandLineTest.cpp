/*
 * Checks what the parser makes of program arguments: the edition, the switches, and the files with
 * their kinds. Letter case does not matter for recognizing switches and file endings.
 */
#include "Application/shell/commandLine.h"

#include <gtest/gtest.h>

TEST(CommandLine, ProjectFilesDecideTheEdition) {
    struct Case {
        std::vector<wxString> arguments;
        std::optional<Edition> edition;
    };
    // A project file outweighs a switch, and of two project files the last decides. A log has no
    // say, so the switch stays in force beside it. A switch must match as a whole word, and
    // without any hint the edition stays empty.
    const Case cases[] = {
        {{}, std::nullopt},
        {{"-nerox"}, Edition::nerox},
        {{"-vetrano", "-nerox"}, Edition::vetrano},
        {{"-nerox", "/home/me/x.qor3"}, Edition::vetrano},
        {{"a.qorn3", "B.QOR3"}, Edition::vetrano},
        {{"B.QOR3", "a.qorn3"}, Edition::nerox},
        {{"-vetrano", "drive.qornlog3"}, Edition::vetrano},
        {{"-vetrano", "old.qorn"}, Edition::nerox},
        {{"-vetrano", "oldest.qor"}, Edition::vetrano},
        {{"-neroxes"}, std::nullopt},
    };
    for (const Case& row : cases)
        EXPECT_EQ(parseCommandLine(row.arguments).edition, row.edition) << row.arguments.size();
}

TEST(CommandLine, KnowsSwitchesAndFiles) {
    const CommandLine line =
        parseCommandLine({"-DEV", "-sale", "/Logs/Drive.QornLog3", "a.qornscp3", "b.qorn3part", "c.nq3",
                          "d.txt", "e.qorn3package", "my.qorn3/f.xml.qorn3", "my.qorn3/notes", "g.qor"});
    EXPECT_TRUE(line.developer);
    EXPECT_FALSE(line.helpEditor);
    using enum CommandLine::FileKind;
    // Nine arguments are no switches, but two are dropped: d.txt, and my.qorn3/notes, where the
    // ending belongs to the folder. This is an ASSERT because the lines below index the list.
    ASSERT_EQ(line.files.size(), 7u);
    EXPECT_EQ(line.files[0].kind, log);
    EXPECT_EQ(line.files[0].path, "/Logs/Drive.QornLog3") << "names of files keep their letters";
    EXPECT_EQ(line.files[1].kind, scope);
    EXPECT_EQ(line.files[2].kind, partialProject);
    EXPECT_EQ(line.files[3].kind, loggerLog);
    EXPECT_EQ(line.files[4].kind, package);
    EXPECT_EQ(line.files[5].kind, project);
    EXPECT_EQ(line.files[6].kind, oldProject);
}
