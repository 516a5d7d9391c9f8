#pragma once
#include <string>
#include <vector>

// Names the variants of a parameterised test in their order. Only letters and digits are allowed.
//     INSTANTIATE_TEST_SUITE_P(Speeds, MachineTimeTest, testing::Values(1.0f, 1.5f), Named("Usual", "Turbo"));
template <class... Names> auto Named(Names... names)
{
    return [all = std::vector<std::string>{names...}](const auto& variant) { return all.at(variant.index); };
}

inline const auto BY_ISLAND = Named("PineBay", "MarbleCove", "CrystalIsle");
