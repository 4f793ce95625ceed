/*
 * Turns lists of command line arguments into program options and compares the fields, with no
 * world or scene set up. Good arguments have to arrive in their fields, and wrong ones have to be
 * thrown back with a text that helps the user.
 */
#include <gmock/gmock.h>

#include "shell/Program.h"

using atlas::ProgramOptions;

TEST(ProgramOptionsTest, AreRead) {
    const auto options = ProgramOptions::Read({"--layout", "phone", "--size", "720x1560", "--data", "/tmp/x", "--log"});
    EXPECT_TRUE(options.isPhone && options.writesLog);
    EXPECT_EQ(std::pair(options.width, options.height), std::pair(720, 1560));
    EXPECT_EQ(options.dataFolder, "/tmp/x");
    // The size is given before the layout here, so turning it upright cannot depend on the order
    // of the two.
    const auto lying = ProgramOptions::Read({"--size", "915x412", "--layout", "phone"});  // phones stay upright
    EXPECT_EQ(std::pair(lying.width, lying.height), std::pair(412, 915));
}

TEST(ProgramOptionsTest, WrongOnesAreRefusedWithTheReason) {
    // The value has to fit as a whole: a missing height, a width of 0 and the trailing "px" are
    // all refused, each with a well-formed size as the example.
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--screen"}, "\"--screen\""},   {{"--data"}, "--data wants a value"}, {{"--layout", "watch"}, "\"tablet\""},
        {{"--size", "1280"}, "1280x800"}, {{"--size", "0x800"}, "1280x800"},    {{"--size", "1280x800px"}, "1280x800"},
    };
    for (const auto& [arguments, reason] : cases) {
        try {
            ProgramOptions::Read(arguments);
            ADD_FAILURE() << arguments.front() << " is taken";
        } catch (const std::invalid_argument& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(reason));
        }
    }
}
