#pragma once
// Windows that open by themselves when the time has come.
#include "engine/core/global.h"

enum class PanelName : int;

class Popups {
public:
    static Global<std::vector<int>> yetOpenPageId;              // web pages, once a run
    static Global<std::vector<std::vector<int>>> openDataList;  // page, kind of rule, threshold, place in the list
    static void IsOpenActivityWindow(int pageId);
    static void GetAvtivityData();
    static void OpenActivityPage(const std::string& url);  // the publisher asks for it
    static void JudgeOpenNFuntion();
    static bool OpenGiftPanel(PanelName panel);
    static void ShowAdsSkinPanel();
    static bool IsMonthCardDemo();
    static bool HaveActivityHeadImage(int index);
    static void SaveActivityHeadImage(int index);
};
