// The routines that take longest, each beside R's on the same data. R is started for every comparison and
// measures only its own computation.
#include "numerics/distances/distances.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/statistics/fourier.h"
#include "numerics/statistics/rankcorrelation.h"

#include <benchmark/benchmark.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

namespace {

using num::TarrayD;
using num::TarrayDD;

// One job in two languages: compute runs it on x here, inR is the R expression that does the same
// with R's matrix x. Both get a matrix of rows by columns, so a change of one side or of the shape
// has to suit the other side as well.
struct Comparison {
    const char *name;
    int rows, columns;
    const char *inR; // computes with the matrix x
    void (*compute)(const TarrayDD &x, num::Context &context);
    // Makes makeData mirror the upper triangle into the lower one. R's eigen with symmetric = TRUE
    // reads one triangle only, so without the mirroring the two programs could decompose different
    // matrices.
    bool symmetric = false;
};

const Comparison comparisons[] = {
    {"svd", 1000, 1000, "svd(x)",
     [](const TarrayDD &x, num::Context &context) {
         // The const x has to stay as it is for the next iteration, so the work is done on a copy.
         // Copying counts in the time measured.
         TarrayDD u = x, v;
         TarrayD w;
         num::svdcmp(u, w, v, context);
     }},
    {"svd", 10000, 100, "svd(x)",
     [](const TarrayDD &x, num::Context &context) {
         TarrayDD u = x, v;
         TarrayD w;
         num::svdcmp(u, w, v, context);
     }},
    {"svd", 100, 10000, "svd(x)",
     [](const TarrayDD &x, num::Context &context) {
         // The one shape with more columns than rows, and the one that goes to svdthin instead of
         // svdcmp.
         TarrayDD u = x, v;
         TarrayD w;
         num::svdthin(u, w, v, context);
     }},
    {"eigen", 1000, 1000, "eigen(x, symmetric = TRUE)",
     [](const TarrayDD &x, num::Context &context) {
         TarrayDD v;
         TarrayD d;
         num::eigensym(x, d, v, context);
     },
     true},
    {"solve", 1000, 1000, "solve(x)",
     [](const TarrayDD &x, num::Context &context) {
         // R's solve with a single matrix returns its inverse, so this compares inversions and not
         // the solution of one system.
         TarrayDD inverse = x;
         num::Gauss(inverse, context);
     }},
    {"dist", 1000, 100, "dist(x)",
     [](const TarrayDD &x, num::Context &context) {
         TarrayDD dist;
         num::euclideandist(x, dist, context);
     }},
    {"cor", 1000, 100, "1 - cor(t(x))",
     [](const TarrayDD &x, num::Context &context) {
         // R's cor correlates columns. The t(x) in the R expression makes it compare the 1000
         // rows, as dist does, and 1 - r turns the correlation into a distance.
         TarrayDD dist;
         num::correlationdist(x, dist, context);
     }},
    {"cor, Spearman", 1000, 100, "1 - cor(t(x), method = \"spearman\")",
     [](const TarrayDD &x, num::Context &context) {
         TarrayDD dist;
         num::rhodist(x, dist, context);
     }},
    {"cor, Kendall", 5000, 2, "cor(x[, 1], x[, 2], method = \"kendall\")",
     [](const TarrayDD &x, num::Context &) {
         benchmark::DoNotOptimize(num::kendl1(x.column(1), x.column(2)));
     }},
    {"fft", 1 << 18, 2, "fft(complex(real = x[, 1], imaginary = x[, 2]))",
     [](const TarrayDD &x, num::Context &) {
         // The elements are taken in storage order, row by row, so columns 1 and 2 alternate as
         // real and imaginary parts: 2 * 262,144 = 524,288 numbers for 262,144 complex values. The
         // fft overwrites them, hence the new copy in every iteration.
         std::vector<double> data(x.data(), x.data() + 2 * std::ptrdiff_t(x.rows()));
         num::fft(data, x.rows(), num::FftKernel::minus);
         benchmark::DoNotOptimize(data.data());
     }},
};

// Called once by darv and once by r, each time with a newly constructed generator. The two work on
// the same numbers as long as a default Random starts from the same state and the order of drawing
// is the same in both calls.
TarrayDD makeData(const Comparison &comparison) {
    num::Random random;
    TarrayDD x(comparison.rows, comparison.columns);
    // Rows are filled from the top, which the symmetric case depends on: x[3][1] is copied from
    // x[1][3], drawn two rows earlier. The indices start at 1.
    for (int i = 1; i <= x.rows(); ++i)
        for (int j = 1; j <= x.columns(); ++j)
            x[i][j] = comparison.symmetric && j < i ? x[j][i] : random.gasdev();
    return x;
}

// The matrix is made outside the timed loop. One context serves all iterations, so asking it once
// after the loop is enough to report a failure.
void darv(benchmark::State &state, const Comparison &comparison) {
    const TarrayDD x = makeData(comparison);
    num::Context context;
    for (auto _ : state) comparison.compute(x, context);
    if (context.failed()) state.SkipWithError(context.message().c_str());
}

void r(benchmark::State &state, const Comparison &comparison) {
    const TarrayDD x = makeData(comparison);
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "darv_benchmark.data";
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // before R opens it. It holds bare doubles without a header; the shape travels in the command.
    std::ofstream(file, std::ios::binary)
        .write(reinterpret_cast<const char *>(x.data()),
               std::streamsize(sizeof(double)) * x.rows() * x.columns());
    const std::string size = std::to_string(x.columns());
    // R fills a matrix by columns, but the file is written by rows. For 10000 x 100, R therefore
    // builds 100 rows by 10,000 columns, each column one row of x, and t() turns it round. The 0
    // tells readBin to read doubles. The third element of system.time is the elapsed time, and the
    // median of five runs is printed.
    const std::string command = "Rscript -e 'x <- t(matrix(readBin(\"" + file.string() + "\", 0, " + size
                              + " * " + std::to_string(x.rows()) + "), " + size
                              + ")); cat(median(replicate(5, system.time(" + comparison.inR + ")[[3]])))'";
    for (auto _ : state) {
        double seconds = 0;
        FILE *output = popen(command.c_str(), "r");
        // The output has to begin with a number. If R is not found or stops with an error, fscanf
        // converts nothing, the benchmark is marked as failed and seconds stays 0.
        if (!output || std::fscanf(output, "%lf", &seconds) != 1) state.SkipWithError("R does not run");
        if (output) pclose(output);
        // Reports the median that R measured itself, so that starting R and reading the file do
        // not count.
        state.SetIterationTime(seconds);
    }
    std::filesystem::remove(file);
}

// The initializer runs before main, which is how the table gets registered without a BENCHMARK
// line for each entry. The two programs follow one another in the output under the same name.
const bool registered = [] {
    for (const Comparison &comparison : comparisons) {
        const std::string name = std::string(comparison.name) + " " + std::to_string(comparison.rows) + " x "
                               + std::to_string(comparison.columns);
        // Wall-clock time, because R's figure is elapsed time too. R gets one iteration, as its
        // command already repeats the computation five times.
        benchmark::RegisterBenchmark((name + ": Darv").c_str(), darv, comparison)
            ->UseRealTime()
            ->Unit(benchmark::kMillisecond);
        benchmark::RegisterBenchmark((name + ": R").c_str(), r, comparison)
            ->UseManualTime()
            ->Iterations(1)
            ->Unit(benchmark::kMillisecond);
    }
    return true;
}();

} // namespace
