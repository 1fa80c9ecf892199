#pragma once
// The pictures of heroes, skins and foes: head and shoulders of their figures. They are sprites like all others, named
// by the row's RoleIcon; "chiyan_1" is also found as "chiyan" and "name_chiyan", as head images are saved.

void addPortraits();  // of all rows of the tables Hero and Enemy; each is drawn when it is first seen
