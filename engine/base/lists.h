#pragma once
// What is asked of lists everywhere; of all that can be walked.
//     if (!contains(team, hero)) ...
//     Rows<ItemData> usable = filtered(bag, [](auto& item) { return item->CanBeUsed; });
//     std::string ids = join(mapped(usable, [](auto& item) { return item->ItemID; }), "_");
#include <algorithm>
#include <iterator>
#include <vector>

bool contains(const auto& list, const auto& value) {
    return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

int indexOf(const auto& list, const auto& value) {  // -1 if it isn't there
    auto found = std::find(std::begin(list), std::end(list), value);
    return found == std::end(list) ? -1 : int(found - std::begin(list));
}

auto filtered(const auto& list, auto fits) {
    std::vector<std::decay_t<decltype(*std::begin(list))>> found;
    std::copy_if(std::begin(list), std::end(list), std::back_inserter(found), fits);
    return found;
}

auto mapped(const auto& list, auto make) {
    std::vector<std::decay_t<decltype(make(*std::begin(list)))>> made;
    for (auto& one : list) made.push_back(make(one));
    return made;
}
