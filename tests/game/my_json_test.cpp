/*
 * Pins down how JSON is read, written, searched, changed and packed into bytes. Text goes through
 * Parse() into a tree of nodes, and ToString() gives the one form against which most results are
 * compared. The binary tests send such a tree through packed() and unpacked() and expect the same
 * text at the end. Damaged input has to end in an exception, for text as well as for bytes.
 */
#include <gtest/gtest.h>

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/sdk/account/simple_my_json_binary.h"

// A null node, which Parse() gives for empty or blank text, is told apart from the JSON value null
// by the word "nothing".
static std::string reread(std::string_view text) {
    auto node = SimpleMyJson::Parse(text);
    return node ? node->ToString() : "nothing";
}

TEST(MyJson, ItReadsFreelyAndWritesOneForm) {
    // White space disappears even inside a number, so "1\n2" is 12. Numbers keep 15 significant
    // digits and change to an exponent from 1E+15 upwards and below 0.0001. A text at the top is
    // written without its quotes.
    const std::pair<const char*, const char*> cases[] = {
        {"", "nothing"},
        {" \r\n\t", "nothing"},
        {"5 and more", "5"},
        {"0.5", "0.5"},
        {"-0", "0"},
        {"1\n2", "12"},
        {"[TRUE,Null,fALSE]", "[true,null,false]"},
        {"[1e14,1e15,0.0001,0.00001,0.1234567890123456]", "[100000000000000,1E+15,0.0001,1E-05,0.123456789012346]"},
        {"[1,,2", "[1,2]"},
        {R"({"b":1 "a" : [ ] , "c"})", R"({"b":1,"a":[]})"},
        {R"({"a}":1})", "{}"},
        {R"(["a\nb","\"\\"])", R"(["anb","\"\\"])"},
        {R"("\\u0041")", R"(\u0041)"},
        {R"("\\u0041\u0042\uD83D\uDE00")", "AB😀"},  // where one is a code, all are
        {R"("open\)", "open"}};
    for (auto [text, read] : cases) EXPECT_EQ(reread(text), read) << text;

    // The message repeats the whole input after "parse err:", and the comparison relies on that.
    for (std::string damaged : {"abc", "[1:2]", R"({"a":1,"a":2})", R"("\u00zz")", "[}]"}) try {
            SimpleMyJson::Parse(damaged);
            ADD_FAILURE() << damaged;
        } catch (const std::runtime_error& e) { EXPECT_EQ(e.what(), "parse err:" + damaged); }
    // A million open brackets must be refused by an exception and not use up the stack.
    EXPECT_THROW(SimpleMyJson::Parse(std::string(1'000'000, '[')), std::runtime_error);
}

TEST(MyJson, PathsLeadToWhatIsInside) {
    auto root = SimpleMyJson::Parse(R"({"a":{"b":3,"c.d":"x"},"list":[5,{"b":true}],"n":"12"})");
    // Quotes inside the brackets let a key contain a dot. A path that leads nowhere, has an index
    // out of range or lacks its closing bracket gives null, written here as "-".
    const std::pair<const char*, const char*> cases[] = {
        {"a.b", "3"},   {R"(a["c.d"])", "x"}, {R"(."a"[b])", "3"}, {"list[0]", "5"}, {"list[1].b", "true"}, {"x", "-"},
        {"a.b.c", "-"}, {"list[2]", "-"},     {"list[-1]", "-"},   {"list[0", "-"},  {"a[b", "-"},          {".", "-"}};
    for (auto [path, found] : cases) {
        IJsonNode* node = root->Get(path);
        EXPECT_EQ(node ? node->ToString() : "-", found) << path;
    }
    JsonNodeObject& object = root->asDict();
    EXPECT_EQ(object.Get("x", 7), 7);
    // The text "12" is converted because the default is a number. A missing key gives the default,
    // but true can't be converted and throws.
    EXPECT_EQ(object.Get("n", 7), 12);
    EXPECT_THROW(object.Get("list[1].b", 7), std::runtime_error);
    EXPECT_THROW(object.AsList(), JsonMisuse);
    // An index that is no number throws, unlike list[-1], which only finds nothing.
    EXPECT_THROW(object.Get("list[x]"), std::invalid_argument);
}

TEST(MyJson, ItIsChangedInPlaceAndWrittenForPeopleAndForPhp) {
    auto root = SimpleMyJson::Parse(R"({"a":[1],"b":"q"})");
    // Replaces the old array, so [1] is gone, while "a" keeps its place before "b". Nodes are
    // looked up again for each change, as the earlier array no longer exists.
    root->SetDictValue("a", std::make_unique<JsonNodeArray>());
    root->Get("a")->AddArrayValue(true);
    root->Get("a")->AddArrayValue("x");
    root->Get("a")->SetArrayValue(0, 2.5);
    root->Get("b")->SetValue("\"");
    // A node keeps its type: the text node takes another text but refuses a number and stays as it
    // was.
    EXPECT_THROW(root->Get("b")->SetValue(1), JsonMisuse);
    EXPECT_EQ(root->ToString(), R"({"a":[2.5,"x"],"b":"\""})");

    std::string lines, php, phpLines;
    // Starts one space in; the values of the inner array stand four further, at five, as does its
    // closing bracket.
    root->ConvertToStringWithFormat(lines, 1);
    EXPECT_EQ(lines, "{\n \"a\":[\n     2.5,\n     \"x\"\n     ],\n \"b\":\"\\\"\"\n }");
    root->ConvertToStringPhp(php);
    EXPECT_EQ(php, R"(Array("a"=>Array(2.5,"x"),"b"=>"\""))");
    root->Get("a")->ConvertToStringPhpWithFormat(phpLines, 0);
    EXPECT_EQ(phpLines, "Array(\n2.5,\n\"x\"\n)");
}

// rises sets both of the last flags of Write() and lets new texts be added to common, so a call
// may change the caller's list.
static std::string packed(const IJsonNode& node, SimpleMyJsonBinary::Texts* common = nullptr, bool rises = false) {
    DataStream out(false);
    SimpleMyJsonBinary::Write(out, node, common, rises, rises);
    return out.ToByteArray();
}
// Taking uint8_t matters: a negative char would give a negative index into the digits.
static std::string hex(std::string_view bytes) {
    constexpr const char* kDigits = "0123456789ABCDEF";
    return join(mapped(bytes, [](uint8_t byte) { return std::string{kDigits[byte >> 4], kDigits[byte & 15]}; }), " ");
}
static std::unique_ptr<IJsonNode> unpacked(std::string_view bytes, const SimpleMyJsonBinary::Texts* common = nullptr) {
    DataStream in(bytes, false);
    return SimpleMyJsonBinary::Read(in, common);
}

TEST(MyJson, InBytesItIsShortAndComesBackTheSame) {
    // "ab" occurs twice in the first case, but its letters 61 62 are stored once at the front and
    // E1 01 points to them both times. "x" occurs once and stands in place, as C1 78.
    const std::pair<std::string, std::string> cases[] = {
        {R"({"name":"ab","n":[1,-300,0.5,true,null,"ab","x"]})",
         "02 04 6E 61 6D 65 02 61 62 62 E1 00 C1 6E E1 01 27 80 01 85 2C 01 A3 00 00 00 3F 98 88 E1 01 C1 78"},
        {"{}", "00 60"},
        {"[]", "00 20"},
        {R"(["","风"])", "00 22 C0 C3 E9 A3 8E"},
        {"[255,256,-1,false]", "00 24 80 FF 81 00 01 84 01 90"}};
    for (auto& [text, bytes] : cases) {
        auto node = SimpleMyJson::Parse(text);
        EXPECT_EQ(hex(packed(*node)), bytes) << text;
        EXPECT_EQ(unpacked(packed(*node))->ToString(), text);
    }
    JsonNodeArray many;
    // 8000 different texts, of which the first 1000 come twice, so references far beyond one byte
    // are needed.
    for (int i = 0; i < 9000; i++) many.AddArrayValue("text " + textOf(i % 8000));
    EXPECT_EQ(unpacked(packed(many))->ToString(), many.ToString());

    // Whole numbers have to fit an int by their size without the sign: 2147483648 is one too many,
    // so even the lowest int is refused.
    for (const char* tooLarge : {"3000000000", "-2147483648", "1e300"})
        EXPECT_THROW(packed(*SimpleMyJson::Parse(tooLarge)), std::range_error) << tooLarge;
}

TEST(MyJson, ADictionaryInCommonSavesTheTexts) {
    SimpleMyJsonBinary::Texts common{"name"};
    auto node = SimpleMyJson::Parse(R"({"name":"Ann"})");
    EXPECT_EQ(hex(packed(*node, &common)), "01 03 41 6E 6E 61 F1 00 E1 00");
    // Now "Ann" is added to the list behind "name" and written as number 1, F1 01. The reader
    // needs the list in this grown state, and without a list it must throw.
    const std::string bytes = packed(*node, &common, true);
    EXPECT_EQ(hex(bytes), "00 61 F1 00 F1 01");
    EXPECT_EQ(unpacked(bytes, &common)->ToString(), R"({"name":"Ann"})");
    EXPECT_THROW(unpacked(bytes), std::runtime_error);
    EXPECT_THROW(packed(*node, nullptr, true), std::invalid_argument);
}

TEST(MyJson, DamagedBytesAreRefused) {
    const std::string whole = packed(*SimpleMyJson::Parse(R"({"name":"ab","n":[1,-300,0.5,true,null,"ab","x"]})"));
    for (size_t length = 0; length < whole.size(); length++)
        EXPECT_THROW(unpacked(whole.substr(0, length)), std::exception) << length;
    using namespace std::string_literals;
    // The s suffix keeps the zero bytes, at which a plain literal would end. In the cases above 20
    // is an empty array and 22 one with two values, so the last text is 100,000 arrays inside one
    // another.
    for (const std::string& damaged :
         {"\xF0"s, "\0\xE5\0\0\0\0\0"s, "\0\xE1\0"s, "\0\x08\0\0\0\0\0\0\0\0\0"s, "\0\x62\xC1\x61\xC1\x61\x80\1\x80\1"s,
          "\0\x61\x80\1\x80\1"s, std::string(1, '\0') + std::string(100'000, '\x21')})
        EXPECT_THROW(unpacked(damaged), std::exception) << hex(damaged.substr(0, 20));
    for (int seed = 0; seed < 3000; seed++) {  // whatever is read, nothing worse happens than an exception
        std::string bytes = whole;
        // The same place may be hit twice or get its old value, so bytes that can still be read
        // are no failure here.
        for (int i = 0; i < 3; i++) bytes[size_t(Random::index(bytes.size()))] = char(Random::until(0, 256));
        try {
            unpacked(bytes);
        } catch (const std::exception&) {}
    }
}
