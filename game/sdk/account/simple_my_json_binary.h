#pragma once
// The same JSON in few bytes. Each text of two or more characters stands once in the stream, in front of the rest, or
// in a dictionary that writer and reader have in common.
//     DataStream out(false);
//     SimpleMyJsonBinary::Write(out, *root);
// What can't be written or read throws.
#include "engine/base/data_stream.h"
#include "game/sdk/account/simple_my_json.h"

struct SimpleMyJsonBinary {
    using Texts = std::vector<std::string>;
    // With the last two, new keys and texts go into the dictionary: the reader needs it as it is afterwards.
    static void Write(DataStream& stream, const IJsonNode& node, Texts* pubdict = nullptr, bool riseDictByKey = false,
                      bool riseDictByString = false);
    static std::unique_ptr<IJsonNode> Read(DataStream& stream, const Texts* pubdict = nullptr);
};
