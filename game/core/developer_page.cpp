#include "game/core/developer_page.h"

#include <algorithm>

static std::vector<const DeveloperPage*>& pages() {
    static auto& all = *new std::vector<const DeveloperPage*>;
    return all;
}

DeveloperPage::DeveloperPage(std::string title, std::function<std::string(const std::string&)> text,
                             std::vector<Action> actions)
    : title(std::move(title)), text(std::move(text)), actions(std::move(actions)) {
    auto isBefore = [](auto* a, auto* b) { return a->title < b->title; };
    pages().insert(std::upper_bound(pages().begin(), pages().end(), this, isBefore), this);
}
DeveloperPage::~DeveloperPage() { std::erase(pages(), this); }

const std::vector<const DeveloperPage*>& DeveloperPage::all() { return pages(); }
