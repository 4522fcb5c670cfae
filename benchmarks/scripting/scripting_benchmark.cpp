// Whole runs of scripts, their output shown; peers.R has the first three in R.
#include "scripting/scriptoutputform.h"
#include "scripting/scriptrun.h"

#include <QApplication>

#include <benchmark/benchmark.h>

using namespace scripting;

namespace {

// The script finds the benchmark's size in n.
void measure(benchmark::State &state, const QString &source) {
    // Shared by all benchmarks here and made at the first call, since a process may have just one
    // application at a time. It is not destroyed, and argc is static because the application keeps
    // a reference to it.
    static int argc = 0;
    static auto *application = new QApplication(argc, nullptr);
    // With the argument 30 the script starts with "const n = 30; ". It stands on the same line as
    // the source, so line numbers in error messages stay those of the source.
    const QString sized = QString("const n = %1; ").arg(state.range()) + source;
    for (auto _ : state) {
        const Workspace workspace;
        // A new workspace and output window for every run, so that text, points and cells do not
        // pile up from one iteration to the next. Making them is part of the time.
        TscriptoutputForm output;
        output.execute();
        if (const auto error = runScript(sized, output, [] { return false; }))
            state.SkipWithError(qPrintable(error->message));
        application->processEvents();
        // Asking for the bitmap includes the drawing of the graph in the time, also for scripts
        // that draw nothing.
        benchmark::DoNotOptimize(output.graph->bitmap().constBits());
    }
}

void loop(benchmark::State &state) {
    measure(state, "s := 0; for i := 1 to n do if i mod 3 <> 0 then s := s + sqrt(i)");
}

// The innermost statement runs n * n * n times, 15,625,000 times for n = 250, so this mostly times
// access to elements with two indices.
void matrixProduct(benchmark::State &state) {
    measure(state, R"(
        a := array(n, n); b := array(n, n); c := array(n, n);
        for i := 1 to n do for j := 1 to n do begin a[i, j] := i / j; b[i, j] := j / i end;
        for i := 1 to n do for j := 1 to n do begin
            s := 0;
            for k := 1 to n do s := s + a[i, k] * b[k, j];
            c[i, j] := s
        end)");
}

// Times calls of functions: fib(30) is 832,040 and takes 2,692,537 calls to find.
void fibonacci(benchmark::State &state) {
    measure(state,
            "function fib(k); begin if k < 2 then fib := k else fib := fib(k - 1) + fib(k - 2) end; fib(n)");
}

// Hands the whole vector to a function and lengthens a string in every pass. If either were copied
// each time, four times the n would take about sixteen times as long instead of four, which is
// what the two sizes are there to show.
void storeAndAppend(benchmark::State &state) {
    measure(state, R"(
        function at(v, i); begin at := v[i] end;
        v := vector(n); s := '';
        for i := 1 to n do begin v[i] := i; x := at(v, i); s := s + 'x' end)");
}

// Every pass writes a line of text, a point and a cell. The two sizes show whether the cost of a
// pass grows with the output already there.
void output(benchmark::State &state) {
    measure(
        state,
        "for i := 1 to n do begin textout(i / 7); drawpoints(i, sin(i), red); spreadsheet_set(i, 1, i) end");
}

} // namespace

BENCHMARK(loop)->Arg(10'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(matrixProduct)->Arg(250)->Unit(benchmark::kMillisecond);
BENCHMARK(fibonacci)->Arg(30)->Unit(benchmark::kMillisecond);
BENCHMARK(storeAndAppend)->Arg(1'000'000)->Arg(4'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(output)->Arg(100'000)->Arg(400'000)->Unit(benchmark::kMillisecond);
