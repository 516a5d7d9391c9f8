#include "app/Bench.h"
#include "app/Play.h"

int main(int count, char** values)
{
    if (count == 2 && std::string_view(values[1]) == "--bench")
        return PlayBench();
    return PlayTidewood(count, values);
}
