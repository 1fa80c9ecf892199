#include "engine/base/json.h"

#include <gtest/gtest.h>

TEST(Json, WritesBackWhatItRead) {
    const char* text = R"({"z":1,"a":[1.50,-0,1e3,"12",true,null,{}],"b":{"名":"値\"\\\n"},"big":9007199254740993})";
    Json read = Json::parse(text);
    EXPECT_EQ(read.write(), text);

    const Json& fixed = read;
    EXPECT_EQ(read["none"]["deeper"][3]["x"].text("?"), "?");  // asking changes nothing
    EXPECT_EQ(read["z"]["x"].kind(), Json::Absent);
    EXPECT_EQ(fixed["none"].kind(), Json::Absent);
    EXPECT_EQ(fixed["a"][5].kind(), Json::Null);
    EXPECT_EQ(read["a"][0].text() + fixed["a"][0].text(), "1.501.50");
    EXPECT_EQ(read.size(), 4u);
    EXPECT_EQ(read.write(), text);

    std::string keys;
    for (auto& [key, value] : read.members()) keys += key;
    EXPECT_EQ(keys, "zabbig");
}

TEST(Json, NumbersAndTextsServeAlike) {
    struct Case {
        const char* value;
        std::string text;
        int integer;
        int64_t integer64;
        double real;
        bool truth;
    } cases[] = {
        {"12", "12", 12, 12, 12, true},
        {"\" 12\"", " 12", 12, 12, 12, true},
        {"3.0", "3.0", 3, 3, 3, true},
        {"3.5", "3.5", -1, -1, 3.5, true},
        {"9007199254740993", "9007199254740993", -1, 9007199254740993, 9007199254740992., true},
        {"true", "true", -1, -1, -1, true},
        {"\"False\"", "False", -1, -1, -1, false},
        {"\"\"", "", -1, -1, -1, true},
        {"null", "none", -1, -1, -1, true},
        {"[1,{\"a\":2}]", "[1,{\"a\":2}]", -1, -1, -1, true},
    };
    for (auto& c : cases) {
        Json json = Json::parse(c.value);
        EXPECT_EQ(json.text("none"), c.text);
        EXPECT_EQ(json.integer(-1), c.integer) << c.value;
        EXPECT_EQ(json.integer64(-1), c.integer64) << c.value;
        EXPECT_EQ(json.real(-1), c.real) << c.value;
        EXPECT_EQ(json.truth(true), c.truth) << c.value;
    }
}

TEST(Json, BuildsObjectsAndLists) {
    Json json;
    json["id"] = 5001;
    json["rate"] = 0.1f;
    json["gold"] = 100000.0;
    json["on"] = true;
    json["hero"]["name"] = std::string("a\tb\x01");
    for (int i = 0; i < 3; i++) json["list"].add(i);
    json["copy"] = json["hero"];
    json["gone"] = 1;
    EXPECT_TRUE(json.erase("gone"));
    json["taken"] = 7;
    EXPECT_EQ(Json(std::move(json["taken"])).integer(), 7);
    EXPECT_EQ(json.write(), R"({"id":5001,"rate":0.1,"gold":100000,"on":true,"hero":{"name":"a\tb\u0001"},)"
                            R"("list":[0,1,2],"copy":{"name":"a\tb\u0001"}})");
    int sum = 0;
    for (auto& item : Json::parse(json.write())["list"].items()) sum += item.integer();
    EXPECT_EQ(sum, 3);
    json = json["list"];
    EXPECT_EQ(json.write(), "[0,1,2]");
}

TEST(Json, ReadsEscapes) { EXPECT_EQ(Json::parse(R"("\u5267\u00e9\ud83d\ude00\/\ud83dx")").text(), "剧é😀/\uFFFDx"); }

TEST(Json, RefusesWhatIsNoJson) {
    for (std::string text :
         {"",   " ",  "{",   "[1,]",  "{\"a\":}", "{\"a\" 1}",   "{a:1}", "[1 2]", "01",  "-",
          "1.", "1e", "nul", "\"abc", "\"\\x\"",  "\"\\u12g4\"", "\"\\",  "{} {}", "[1}", "<html>"}) {
        std::string mistake;
        EXPECT_EQ(Json::parse(text, &mistake).kind(), Json::Absent) << text;
        EXPECT_NE(mistake, "") << text;
    }
    std::string deep(1000000, '[');
    EXPECT_FALSE(Json::parse(deep).exists());
    std::string mistake;
    Json::parse("[1,x]", &mistake);
    EXPECT_EQ(mistake, "at byte 3: expected a value");
}
