#include "engine_support/localization/translation.h"

#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine_support/localization/csv_helper.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace Lib::Localization
{

Translation::TranslationRow Translation::TranslationRow::FromCells(std::span<const std::string> cells)
{
    auto cell = [&](std::size_t index) { return index < cells.size() ? cells[index] : std::string(); };
    return {cell(0), CSVHelper::StripWrapTags(cell(1)), cell(2)};
}

bool Translation::TranslationRow::ValidateKey(std::string_view key)
{
    return key.find_first_not_of(KEY_CHARACTERS) == std::string_view::npos;
}

void Translation::SetContent(std::vector<TranslationRow> content)
{
    _content = std::move(content);
    SortRows();
}

void Translation::SortRows()
{
    _byKey.resize(_content.size());
    std::iota(_byKey.begin(), _byKey.end(), 0u);
    std::ranges::stable_sort(_byKey, {}, [&](std::uint32_t row) -> std::string_view { return _content[row].Key; });
}

const std::string* Translation::GetDataByKey(std::string_view key) const
{
    auto keyOf = [&](std::uint32_t row) -> std::string_view { return _content[row].Key; };
    auto found = std::ranges::lower_bound(_byKey, key, {}, keyOf);
    return found != _byKey.end() && keyOf(*found) == key ? &_content[*found].Translation : nullptr;
}

bool Translation::AddNewTranslation(std::string_view key, std::string value, std::string comment)
{
    key = Engine::Trim(key);
    if (auto* known = GetDataByKey(key); known && !Engine::Trim(*known).empty())
        return false;

    const std::string cells[] = {std::string(key), std::move(value), std::move(comment)};
    _content.push_back(TranslationRow::FromCells(cells));
    SortRows();
    return true;
}

void Translation::TranslationRow::Describe(Engine::TypeBuilder<TranslationRow>& type)
{
    type.Define({FIELD(Key), FIELD(Translation), FIELD(Comment)});
}

void Translation::Describe(Engine::TypeBuilder<Translation>& type)
{
    type.Define<Engine::Asset>({
        FIELD(ExportFileName),
        FIELD(ExportDelimiter),
        FIELD(ImportDelimiter),
        FIELD(_content, .Json = "Content"),
    });
    type.AfterLoad<&Translation::SortRows>();
}

}
