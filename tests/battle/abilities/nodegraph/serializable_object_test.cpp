/*
 * Checks that a value survives being stored as two texts, its type name and its content. Each case
 * is saved, the texts alone are copied to a fresh object, and that object has to rebuild an equal
 * value. Missing or malformed texts are logged instead of thrown.
 */
#include "battle/abilities/nodegraph/serializable_object.h"
#include "tests/battle/abilities/graph_types.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using Lib::Engine::Value;
using Lib::NodeGraph::Group;
using Lib::NodeGraph::SerializableObject;

TEST(SerializableObjects, KeepValuesAsTexts)
{
    Mechanic::Battle::Impl::Shared::Graph::Testing::AddTypes();
    RecordedLog log;
    struct
    {
        Value Content;
        std::string Type;
        std::string Text;
    } cases[] = {
        {Value::Of(1.5f), "float", "1.5"},
        {Value::Of(std::int16_t(-3)), "int16", "-3"},
        {Value::Of(std::string("say \"hi\"")), "text", R"("say \"hi\"")"},
        {Value::Of(Group("frame", {1, 2})), "Lib.NodeGraph.Group", ""},
    };
    for (auto& c : cases)
    {
        SerializableObject saved(c.Content, "value");
        saved.OnBeforeSerialize();
        EXPECT_EQ(saved.SerializedType, c.Type);
        // The Group case expects no particular text; only its type name and the value read back
        // are compared.
        if (!c.Text.empty())
            EXPECT_EQ(saved.SerializedValue, c.Text);

        SerializableObject loaded;
        loaded.SerializedType = saved.SerializedType;
        loaded.SerializedValue = saved.SerializedValue;
        loaded.OnAfterDeserialize();
        // Has to stop the test on failure, since the comparison below reads both data pointers as
        // the type of the original.
        ASSERT_EQ(loaded.Value.Type(), c.Content.Type());
        EXPECT_TRUE(EqualValues(loaded.Value.Data(), c.Content.Data(), *c.Content.Type())) << c.Type;
    }
    EXPECT_TRUE(log.Lines().empty());

    SerializableObject broken;
    broken.OnAfterDeserialize();
    broken.SerializedType = "float";
    broken.SerializedValue = "[";
    broken.OnAfterDeserialize();
    // Text that can't be parsed leaves a float of 0.
    EXPECT_EQ(*broken.Value.As<float>(), 0);
    ASSERT_EQ(log.Lines().size(), 3);
    EXPECT_EQ(log.Lines()[0], "Error: Can't deserialize the object from null type");
    EXPECT_EQ(log.Lines()[2], "Error: Can't serialize type float");
}
