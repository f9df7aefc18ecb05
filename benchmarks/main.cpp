// Runs the benchmarks and prints, for each pair NAME/stage and NAME/bare, how much longer the stage takes.
#include <benchmark/benchmark.h>

#include <cstdio>
#include <map>
#include <string>

namespace {

class Ratios : public benchmark::ConsoleReporter {
 public:
  void ReportRuns(const std::vector<Run>& runs) override {
    ConsoleReporter::ReportRuns(runs);
    for (const Run& run : runs) {
      if (run.run_type == Run::RT_Aggregate && run.aggregate_name != "median") continue;
      bool countsReal = run.run_name.time_type == "real_time";
      times_[run.run_name.function_name] = countsReal ? run.GetAdjustedRealTime() : run.GetAdjustedCPUTime();
    }
  }
  void Finalize() override {
    std::printf("\n%-40s %10s\n", "stage / bare", "ratio");
    for (const auto& [name, time] : times_) {
      size_t slash = name.rfind("/stage");
      auto bare = times_.find(name.substr(0, slash) + "/bare");
      if (slash == std::string::npos || bare == times_.end()) continue;
      std::printf("%-40s %10.2f\n", name.substr(0, slash).c_str(), time / bare->second);
    }
  }

 private:
  std::map<std::string, double> times_;
};

}  // namespace

int main(int argc, char** argv) {
  // Taken in turns, so that whatever else the machine does slows both down.
  std::vector<char*> arguments{argv[0]};
  char repeated[] = "--benchmark_repetitions=7", mixed[] = "--benchmark_enable_random_interleaving=true",
       brief[] = "--benchmark_report_aggregates_only=true";
  arguments.insert(arguments.end(), {repeated, mixed, brief});
  arguments.insert(arguments.end(), argv + 1, argv + argc);
  argc = int(arguments.size());
  benchmark::Initialize(&argc, arguments.data());
  if (benchmark::ReportUnrecognizedArguments(argc, arguments.data())) return 1;
  Ratios ratios;
  benchmark::RunSpecifiedBenchmarks(&ratios);
  return 0;
}
