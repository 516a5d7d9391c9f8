#pragma once

// Plays one fixed scene of trees, houses, goods, people and panels, measures its frames and ends with a line "BENCH
// {…}". BENCH_… variables of the environment choose view, size and length; BENCH_MODELS is the folder of its models.
int PlayBench();
