/*
 * Repeats a macro over a list by rescanning, since the preprocessor won't expand a macro inside
 * itself: each step handles one argument and leaves the next step for a later scan.
 */
#pragma once
// EACH(macro, a, b, c) writes macro(a) macro(b) macro(c), for up to some 1,000 arguments.
#define EACH(macro, ...) __VA_OPT__(EACH_SCAN(EACH_STEP(macro, __VA_ARGS__)))
#define EACH_STEP(macro, first, ...) macro(first) __VA_OPT__(EACH_AGAIN EACH_PARENS(macro, __VA_ARGS__))
// Named apart from its parentheses, it stays unexpanded until the next scan.
#define EACH_AGAIN() EACH_STEP
#define EACH_PARENS ()
#define EACH_SCAN(...) EACH_SCAN4(EACH_SCAN4(EACH_SCAN4(EACH_SCAN4(__VA_ARGS__))))
#define EACH_SCAN4(...) EACH_SCAN3(EACH_SCAN3(EACH_SCAN3(EACH_SCAN3(__VA_ARGS__))))
#define EACH_SCAN3(...) EACH_SCAN2(EACH_SCAN2(EACH_SCAN2(EACH_SCAN2(__VA_ARGS__))))
#define EACH_SCAN2(...) EACH_SCAN1(EACH_SCAN1(EACH_SCAN1(EACH_SCAN1(__VA_ARGS__))))
#define EACH_SCAN1(...) EACH_SCAN0(EACH_SCAN0(EACH_SCAN0(EACH_SCAN0(__VA_ARGS__))))
#define EACH_SCAN0(...) __VA_ARGS__
