#include "engine/device/system_language.h"

#include <gtest/gtest.h>
#include <stdlib.h>

using namespace Lib::Engine;

TEST(SystemLanguage, IsThatOfTheFirstLocaleThatIsSet)
{
    struct
    {
        const char *All, *Messages, *General;
        SystemLanguage Expected;
    } cases[] = {
        {"ru_RU.UTF-8", "pl_PL", "en_US", SystemLanguage::Russian},
        {"", "pl_PL", "en_US", SystemLanguage::Polish},
        {"", "", "en", SystemLanguage::English},
        {"C.UTF-8", "", "en_US", SystemLanguage::Unknown},
        {"", "", "", SystemLanguage::Unknown},
    };
    for (auto& c : cases)
    {
        setenv("LC_ALL", c.All, 1);
        setenv("LC_MESSAGES", c.Messages, 1);
        setenv("LANG", c.General, 1);
        EXPECT_EQ(DeviceLanguage(), c.Expected) << c.All << " " << c.Messages << " " << c.General;
    }
}
