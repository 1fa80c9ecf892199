#pragma once
// How authors write down goods.
#include <initializer_list>
#include <string_view>

class Row;
class Tables;

// Takes a note like "1:50, 22:3" and sets one list column for each place in its entries: the ids, the counts, the
// weights.
void spreadGoods(Row& row, std::string_view note, std::initializer_list<std::string_view> columns);

// Turns a list like "2008, 3001-3014, gear 4, runes 3, heroes 2, skins 4" into ids: the words are a kind and its
// quality. Heroes and skins stand for their fragments; those that have a story of their own are left out.
void nameGoods(Row& row, std::string_view column, Tables& tables);
