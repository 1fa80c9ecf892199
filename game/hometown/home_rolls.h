#pragma once
// How the hometown draws its goods: places in a list of weights.
#include <vector>

bool IsLucky(float prob);
// Up to so many different places; a list with fewer gives fewer.
std::vector<int> RandomWithProbablity(int count, const std::vector<int>& weights);
std::vector<int> RandomWithSameProbablity(int count, const std::vector<int>& weights);  // one may come again
// So many tries, each of which succeeds with that chance and unless it hits one of the others.
std::vector<int> RandomWithProbablityExceptSome(float prob, int count, const std::vector<int>& weights,
                                                const std::vector<int>& except);
std::vector<int> GetItemWithArraySub(const std::vector<int>& list, const std::vector<int>& places);
