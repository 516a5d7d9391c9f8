#pragma once

// Plays a scene that also exists for other engines, so that their speed can be compared: trees, houses, goods, people
// and panels. Measures the frames and ends with a line "BENCH {…}". Environment variables named BENCH_… choose view,
// size and length; BENCH_MODELS is the folder of its models. BENCH_LOGIC runs a load of bench/ without graphics.
int PlayBench();
