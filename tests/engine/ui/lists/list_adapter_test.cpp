/*
 * Drives a list that keeps rows only for what is in view, and compares it with a plain column of
 * all items worked out here. NumberList names each row after its item and sizes it by HeightOf;
 * Rows reads these names and places back from the scene, and ExpectPlainColumn recomputes the
 * column from the same heights. The random test changes, jumps and scrolls the list and checks
 * after each step. The others cover a smooth scroll and a grid.
 */
#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/lists/data_list.h"
#include "tests/engine/ui/controls/touched_canvas.h"

#include <random>

namespace Lib::Engine
{

namespace
{

// ShowList writes the same three numbers into its blueprint text, so a change here needs one there
// too.
constexpr float view = 400, spacing = 8, padding = 12;

// Uneven but repeatable heights from 20 to 149, so the test can work out a row it has never seen.
// Item 0 is 20 high, item 1 is 57, and item 4 is 20 + 148 % 130 = 38.
float HeightOf(int item) { return float(20 + item * 37 % 130); }

// Its items are numbers, which the rows bear as their names.
class NumberList final : public ListAdapter
{
public:
    DataList<int> Items{*this};
    std::vector<int> Clicked;

    static void Describe(TypeBuilder<NumberList>& type) { type.Define<ListAdapter>({}); }

private:
    // A row may have shown another item before, so both the name and the height are set anew each
    // time. Only the width is left as it is.
    void UpdateViewsHolder(ItemViewsHolder& holder) override
    {
        const int item = Items[holder.ItemIndex()];
        holder.Root().Node().SetName(std::to_string(item));
        holder.Root().SetSizeDelta({holder.Root().SizeDelta().x, HeightOf(item)});
    }

    void OnItemClicked(ItemViewsHolder& holder) override { Clicked.push_back(Items[holder.ItemIndex()]); }
};

class Lists : public TouchedCanvasTest
{
protected:
    Lists()
    {
        Types().Add<NumberList>();
        Types().Seal();
    }

    // The extra members go right behind the padding inside the NumberList object, so a text that
    // is not empty has to begin with a comma.
    void ShowList(int count, const std::string& members = "")
    {
        Show(R"({ "name": "List", "rect": { "w": 400, "h": 400 }, "Image": { "hits": true },
                  "ScrollView": { "content": "@Rows", "movement": "Clamped" },
                  "NumberList": { "template": "@Row", "spacing": 8, "padding": 12)" +
             members + R"( }, "children": [{ "name": "Rows", "children": [
                    { "name": "Row", "rect": { "w": 100, "h": 60 }, "Image": { "hits": true }, "Button": {} }] }] })");
        List = &Named<NumberList>("List");
        List->Items.Reset(NewItems(count));
        RunFrames(1);
    }

    // The count runs on through the whole test, so no number comes twice. That lets a number stand
    // for one item through inserts, removals and resets, and serve as a key in Rows.
    std::vector<int> NewItems(int count)
    {
        std::vector<int> items(count);
        std::ranges::generate(items, [this] { return _nextItem++; });
        return items;
    }

    // how far each active row's top lies below the view's, by its item
    std::map<int, float> Rows() const
    {
        // The view is centred at y 540, so its top edge lies at 540 + 200 = 740. A row that begins
        // above the view gets a negative depth.
        std::map<int, float> rows;
        for (auto& row : Named("Rows").Node().Children())
            if (row->IsActive())
                rows[std::stoi(row->Name())] = 540 + view / 2 - MaxOf(FindRect(*row)->WorldRect()).y;
        return rows;
    }

    // The rows are those of a plain column of all items, seen through the view. Answers whether it stands at an end.
    bool ExpectPlainColumn() const
    {
        auto& items = List->Items;
        const auto rows = Rows();
        if (items.Count() == 0)
        {
            EXPECT_TRUE(rows.empty());
            return true;
        }
        // The place of the first visible row is taken as given, and everything below it must
        // follow from that. The equal maps also rule out active rows beyond the view.
        const int first = List->FirstVisibleIndex().value();
        std::map<int, float> column;
        const float start = rows.at(items[first]);
        float top = start;
        int end = first;
        for (; end < items.Count() && top < view; top += HeightOf(items[end++]) + spacing)
            column[items[end]] = top;
        EXPECT_EQ(rows, column);
        // Above the first row there may be the list's padding if it is item 0, or else at most the
        // gap to the row before it.
        EXPECT_LE(start, first == 0 ? padding : spacing) << "a hole above";

        const bool isAtStart = first == 0 && start == padding;
        // After the loop top is one spacing past the last row. With that row ending at 388, top is
        // 396 and 400 - 388 = 12 is left, just the padding, so the list stands at its end. More
        // than this is allowed only when a short list stands at its start.
        const float belowLast = end == items.Count() ? view - (top - spacing) : 0;
        EXPECT_TRUE(belowLast <= padding || isAtStart) << "a hole below";

        auto isAlive = [](auto& row) { return !row->IsAwaitingEnd(); };
        EXPECT_LE(std::ranges::count_if(Named("Rows").Node().Children(), isAlive), std::ssize(rows) + 3)
            << "the template, and two to spare";
        return isAtStart || belowLast == padding;
    }

    NumberList* List = nullptr;

private:
    int _nextItem = 0;
};

}

TEST_F(Lists, ShowAPlainColumnWhateverIsDoneAndNeverJump)
{
    ShowList(50);
    // The fixed seed makes a failing step come again in the next run.
    std::mt19937 random(7);
    auto below = [&](int end) { return int(random() % end); };
    for (int step = 0; step < 3000 && !HasFailure(); ++step)
    {
        auto& items = List->Items;
        // An empty list can only be refilled. Otherwise one step in 40 resets, 9 insert, 8 remove,
        // 4 jump and 18 turn the wheel.
        const int kind = items.Count() == 0 ? 0 : below(40);
        const int index = below(std::max(items.Count(), 1));
        SCOPED_TRACE(testing::Message() << "step " << step << ", kind " << kind << ", index " << index);

        // an item that is to lie at this depth afterwards, unless the list's ends forbid it
        std::optional<std::pair<int, float>> kept;
        const int first = List->FirstVisibleIndex().value_or(0);
        // Noted before the change: whatever happens to other items, the first visible row should
        // stay where it was. The branches below drop or replace this where it cannot hold.
        if (items.Count() > 0)
            kept = {items[first], Rows().at(items[first])};

        if (kind == 0)
        {
            items.Reset(NewItems(below(2) ? below(8) : below(200)), {.KeepsEndEdge = below(2) == 0});
            kept.reset();
        }
        else if (kind < 10)
        {
            items.Insert(index, NewItems(1)[0]);
            if (index == 0 && first == 0)
                kept.reset(); // at the very top a new first row is shown
        }
        else if (kind < 18)
        {
            items.RemoveAt(index);
            if (index == first)
                kept.reset();
        }
        else if (kind < 22)
        {
            List->JumpTo(index, {.ItemPoint = 1, .ViewPoint = 0.5f});
            // The item's lower edge is put on the middle of the view, so its top lies its own
            // height above 200. An item 57 high starts at 143.
            kept = {items[index], view / 2 - HeightOf(items[index])};
        }
        else
        {
            const int steps = below(9) - 4;
            List->View().WheelStep = 50;
            PointerEvent wheel{.WheelSteps = {0, steps}};
            List->View().OnWheel(wheel);
            // From four steps one way to four the other, each moving the rows by 50. A positive
            // step moves them down.
            kept->second += float(steps) * 50;
            if (List->FirstVisibleIndex() == 0 || List->LastVisibleIndex() == items.Count() - 1)
                kept.reset(); // the way was cut at an end that was only guessed
        }
        RunFrames(1);

        const bool isAtAnEnd = ExpectPlainColumn();
        // The row may have left the view, and at an end the list may have had to shift, so the
        // depth is compared only when neither is so.
        if (const auto rows = Rows(); kept && rows.contains(kept->first) && !isAtAnEnd)
        {
            EXPECT_EQ(rows.at(kept->first), kept->second);
        }
    }
}

TEST_F(Lists, ASmoothScrollArrivesOverUnseenRowsUnlessADragCancelsIt)
{
    ShowList(10'000);
    int arrivals = 0;
    // A quarter of a second is 15 frames, so the 20 frames run below are enough to arrive. While
    // it runs a second scroll is refused.
    const SmoothScroll scroll{.Seconds = 0.25f, .OnDone = [&] { ++arrivals; }};
    EXPECT_TRUE(List->SmoothScrollTo(9000, {}, scroll));
    EXPECT_FALSE(List->SmoothScrollTo(5, {}, scroll));
    RunFrames(20);
    EXPECT_EQ(arrivals, 1);
    EXPECT_EQ(Rows().at(9000), 0);
    EXPECT_EQ(List->SignedVisibility(8000), -1);
    EXPECT_EQ(List->SignedVisibility(9000), 0);
    EXPECT_EQ(List->SignedVisibility(9999), 1);
    // The tap lands 10 below the view's top, within item 9000, which starts there and is 90 high.
    Tap({0, view / 2 - 10});
    EXPECT_EQ(List->Clicked, std::vector{9000});

    List->SmoothScrollTo(0, {}, scroll);
    // The finger comes down while the scroll is under way and drags. The scroll must end without
    // OnDone, so the arrivals stay at 1 and the list stays away from its start.
    Press({0, 0});
    Move({0, 20});
    RunFrames(20);
    Release({0, 20});
    EXPECT_EQ(arrivals, 1);
    EXPECT_GT(List->Position(), 0.1);
}

TEST_F(Lists, AGridKeepsItsFirstLineWhenMoreCellsFit)
{
    ShowList(100, R"(, "isGrid": true)");
    List->JumpTo(30);
    EXPECT_EQ(Rows().at(32), 0);
    EXPECT_EQ(Rows().at(33), 60 + spacing);

    Named("List").SetSizeDelta({600, view});
    RunFrames(1);
    EXPECT_EQ(Rows().at(34), 0);
    EXPECT_EQ(Rows().at(35), 60 + spacing);
}

}
