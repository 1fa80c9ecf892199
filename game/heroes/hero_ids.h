#pragma once
// The heroes whom rules know by name; all others are just rows of the table. Skins have ids of their own.
struct HeroId {
    static constexpr int kFirst = 5001, kLast = 5099, kFirstSkin = 5101, kLastSkin = 5199;
    static constexpr int 翊镝 = 5008, 峥麓 = 5025, 堪砚 = 5029, 隼濯泓 = 5036, 瑛澈 = 5040, 景桓 = 5045, 承钧 = 5046,
                         骥晗 = 5050, 洵漪鼎犀 = 5052;
    static constexpr bool growsByCapsules(int id) { return id >= 5038 && id <= 5043; }  // 瑛澈 and her friends
    static constexpr int 瑛澈无色 = 5140;  // the skin that is her last form
    static constexpr bool isSkin(int id) { return id >= kFirstSkin && id <= kLastSkin; }
    // Who comes with all stars
    static constexpr bool isLegend(int id) { return id == 景桓 || id == 承钧 || id == 洵漪鼎犀; }
};
