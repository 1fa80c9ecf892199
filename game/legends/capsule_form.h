#pragma once
// Who is born of capsules: two kinds of them make a hero or a form of Yingche, and more of both raise it star by star.
// Each of her forms has stars of its own.
//     CapsuleForm form(5136);
//     if (form.isOwn() ? form.Raise() : form.Fuse()) ...  // paid and given in one write
#include <array>

#include "engine/core/shared.h"

struct CapsuleData;
struct HeroData;

class CapsuleForm {
public:
    explicit CapsuleForm(int id) : id(id) {}

    struct Price {
        int capsule = 0, count = 0;
    };
    bool isOwn() const;
    bool isOpen() const;                 // a form needs the hero himself
    int stars() const;                   // 0 if he isn't there yet
    std::array<Price, 2> price() const;  // to fuse him, or of the next star; nothing at the last
    bool canPay() const;                 // for what comes next
    static bool isAnyReady();
    bool Fuse() const;  // false: too few capsules, or he can't be fused
    bool Raise() const;

    Shared<HeroData> hero() const;   // in the roster, where a form is the hero who has it
    Shared<HeroData> shown() const;  // as he is in this form

private:
    bool isForm() const;
    int place() const;  // among the skins of his hero
    Shared<CapsuleData> row() const;
    bool pay(const std::function<void()>& give) const;
    int id;
};
