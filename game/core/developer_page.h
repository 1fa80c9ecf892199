#pragma once
// Pages for developers. F2 opens them in a game started with --developer.
//     static const DeveloperPage page("Goods", [](const std::string& typed) { return goodsNamed(typed); }, {
//         {"Grant", [](const std::string& typed) { grant(readInt(typed, 0)); }},
//     });
// `typed` is what stands in the input field. A page's text is asked for twice a second while it is shown.
#include <functional>
#include <string>
#include <vector>

class DeveloperPage {
public:
    struct Action {
        std::string name;
        std::function<void(const std::string& typed)> run;
    };
    DeveloperPage(std::string title, std::function<std::string(const std::string& typed)> text,
                  std::vector<Action> actions = {});
    ~DeveloperPage();
    DeveloperPage(const DeveloperPage&) = delete;
    DeveloperPage& operator=(const DeveloperPage&) = delete;

    const std::string title;
    const std::function<std::string(const std::string& typed)> text;
    const std::vector<Action> actions;

    static const std::vector<const DeveloperPage*>& all();  // by title
};
