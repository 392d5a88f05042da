// The main() of every benchmark program. The library's own returns 0 even if a benchmark has failed.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>

namespace {

class Reporter : public benchmark::ConsoleReporter {
public:
    Reporter() : ConsoleReporter(isatty(STDOUT_FILENO) ? OO_Color : OO_None) {}

    bool HasFailure = false;

private:
    void ReportRuns(const std::vector<Run>& runs) override {
        HasFailure = HasFailure || std::ranges::any_of(runs, &Run::error_occurred);
        ConsoleReporter::ReportRuns(runs);
    }
};

}

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    Reporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return reporter.HasFailure ? 1 : 0;
}
