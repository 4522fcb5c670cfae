/*
 * Runs scripts through the engine and compares what they write, with any error appended, to the
 * expected text. A script goes to outcome(), which executes it with the standard library and a new
 * TextHost that gathers its output and can make it stop; expectOutcomes() does this for a list of
 * pairs. The tests go from whole programs over single rules of the language to compile errors,
 * run-time errors, memory limits, stopping and files.
 */
#include "harness/darv.h"
#include "scripting/engine/engine.h"
#include "scripting/engine/scanner.h"
#include "scripting/library/tables.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

using namespace scripting;

namespace {

struct TextHost : Host {
    void write(const QString &more) override { text += more; }
    // Returning false makes the engine end the script, which is how the tests bound scripts
    // without an end.
    bool serve() override { return !stops; }
    num::Generators &generators() override { return random; }

    QString text;
    bool stops = false;
    num::Generators random;
};

// What the script writes, and then its error as "[line: message]".
QString outcome(const QString &source, bool stops = false) {
    TextHost host;
    host.stops = stops;
    const auto error = execute(source, standardLibrary(), host);
    return host.text + (error ? QString("[%1: %2]").arg(error->line).arg(error->message) : "");
}

void expectOutcomes(std::initializer_list<std::pair<QString, QString>> cases) {
    for (const auto &[source, expected] : cases)
        EXPECT_EQ(outcome(source), expected) << source.left(200).toStdString();
}

} // namespace

// The texts are what these programs print when compiled with "fpc -Mobjfpc -Sh".
TEST(Language, AgreesWithFreePascal) {
    for (const QString name : {"operators", "statements", "routines", "library"})
        EXPECT_EQ(outcome(testFile("scripts/" + name + ".pas")), testFile("scripts/" + name + ".txt"));
}

// A script ends well or with an error in one of its lines, whichever token is lost or wrong.
TEST(Language, EndsWithDamagedScripts) {
    const Library library = standardLibrary();
    for (const QString name : {"operators", "statements", "routines", "library"}) {
        const QString whole = testFile("scripts/" + name + ".pas");
        Scanner scanner(whole);
        // The scanner walks the undamaged text while each round damages a fresh copy, so
        // token.start and token.length keep fitting.
        for (auto token = scanner.next(); token.kind != Token::Kind::End; token = scanner.next()) {
            const bool isNumber = token.kind == Token::Kind::Number;
            for (const char *wrong : {" ", isNumber ? "(-9223372036854775807)" : " = "}) {
                TextHost host;
                // Damage can turn a finite loop into an endless one; the host then has to end it.
                host.stops = true;
                const QString damaged = QString(whole).replace(token.start, token.length, wrong);
                const auto error = execute(damaged, library, host);
                EXPECT_TRUE(!error || (error->line >= 1 && error->line <= whole.count(u'\n')))
                    << name.toStdString() << ", line " << token.line;
            }
        }
    }
}

TEST(Language, NeedsNeitherDeclarationsNorTypes) {
    // An unset variable takes the kind its use asks for: n + 1 is 1, s + 'a' is a, not b is TRUE.
    // Names of library routines can be reused: mean([1, 2, 6]) is 3 and is stored in mean, pi
    // becomes 9 and array gets 2 columns, which prints 392.
    expectOutcomes({
        {"", ""},
        {"write(n + 1, s + 'a', not b, n = 0, s = '', b = false, b or true, 6 or n)",
         "1aTRUETRUETRUETRUETRUE6"},
        {"if found and (1 div 0 = 1) then write('no') else write('short')", "short"},
        {"function f(x); begin f := x * g end; procedure p; begin g := 3 end; p; write(f(2))", "6"},
        {"var a; b; c: Integer; writeln; a := 'x'; c := a; write(c, b)", "\nx"},
        {"var a; writeln; write(1)", "\n1"},
        {"var a: array[1..n] of Boolean; const n = 2; write(nrows(a), a[2])", "2FALSE"},
        {"function f: array[2..3] of Double; begin f[3] := 1.5 end; write(f[2], f[3])", "01.5"},
        {"x := [1, 2, 6]; mean := mean(x); pi := 9; array := array(1, 2); write(mean, pi, ncols(array))",
         "392"},
        {"procedure p; var pi; begin pi := 3 end; p; write(pi:0:2)", "3.14"},
        {"inc(time); continue := 2; write(time, continue)", "12"},
    });
}

TEST(Language, ConvertsValuesAsTheyAreUsed) {
    // Two texts are joined by +, but a number on one side makes it add: '1' + '2' + 3 is 12 + 3 =
    // 15. Fractions round half to even where an integer is needed, so a[1.5] and a[2.5] both read
    // element 2, and 7.5 div 2 is 8 div 2 = 4.
    expectOutcomes({
        {"write('3' + 4, ' ', '3' + '4', ' ', '1,5' * 2, ' ', '10' > 9)", "7 34 3 TRUE"},
        {"s := '1'; s := s + '2' + 3; write(s)", "15"},
        {"a := [10, 20, 30, 40]; write(a[1.5], a[2.5], a[3.5], 7.5 div 2)", "2020404"},
        {"write(1 / 3, ' ', 1e20, ' ', 123456789012345678)", "0.333333333333333 1E20 123456789012345678"},
        {"write('abc':-9223372036854775807, 1.5:1 shl 63:1, 7:-3)", "abc1.57"},
        {"a := [1]; write(a = 0, a <> 0, a = 1.0)", "FALSETRUEFALSE"},
    });
    QLocale::setDefault(QLocale(QLocale::German));
    EXPECT_EQ(outcome("write(1.5, ' ', 1.5:0:2, Format(' %e ', [2]), FormatFloat('0.0#', 1.5))"),
              "1,5 1,50 2,0000000000000000E+000 1,5");
    // The default locale belongs to the process; left German, it would change the numbers that
    // later tests print.
    QLocale::setDefault(QLocale::c());
}

TEST(Language, ArraysAreValues) {
    // In the first case p gets x twice: a is a copy, so a[1] := 7 is lost, while b is x itself and
    // keeps b[2] := 8. y was taken before, hence 1, 8, 2. In the third case e stands for a[2],
    // which is checked again at the assignment, after a has shrunk to one element.
    expectOutcomes({
        {"procedure p(a; var b); begin a[1] := 7; b[2] := 8 end; x := [1, 2]; y := x; p(x, x); write(x[1], x[2], y[2])",
         "182"},
        {"procedure p(var e); begin copy := a; e := 5 end; a := [1]; p(a[1]); write(a[1], copy[1])", "51"},
        {"procedure p(var e); begin a := [1];\ne := 5 end; a := [1, 2]; p(a[2])",
         "[2: Index 2 is outside the bounds 1..1]"},
        {"function f; begin s := 0; f := 'b' end; s := 'a'; s := s + f; write(s)", "ab"},
    });
}

TEST(Language, RunsNothingAfterACompileError) {
    const std::pair<QString, QString> cases[] = {
        {"plot(1)", "Unknown routine \"plot\""},
        {"x := sqrt(1, 2)", "\"sqrt\" takes 1 argument, not 2"},
        {"x = 1", "Expected \":=\" but found \"=\""},
        {"for i := 1 to 3 do x = 1", "Expected \":=\" but found \"=\""},
        {"x := 1 y := 2", "Expected \";\" but found \"y\""},
        {"begin x := 1\n\n", "Expected \"end\" but found the end of the script"},
        {"x := 'open\n'", "The text has no closing quote"},
        {"{ open\n", "The comment has no end"},
        {"x := 1e999", "The number is out of range"},
        {"x := p^", "Unexpected character \"^\""},
        {"with x do y := 1", "Expected a statement but found \"with\""},
        {"inc(1)", "Expected a variable"},
        {"x := sqrt(1:2)", "Only Write and WriteLn take a width"},
        {"for i := 1 to 2 do i := 5", "\"i\" cannot be changed within its loop"},
        {"break", "\"break\" has no loop to leave"},
        {"while true do try finally break end", "\"break\" has no loop to leave"},
        {"raise", "\"raise\" alone belongs in an \"except\" part"},
        {"try except on E: Exception do end; x := E.Message", "\"E\" is no exception"},
        {"x := " + QString("(").repeated(100'000), "The script is nested too deeply"},
        {"x := 1" + QString(" + 1").repeated(10'000), "The script is nested too deeply"},
        {QString("begin ").repeated(10'000), "The script is nested too deeply"},
    };
    for (const auto &[source, message] : cases)
        EXPECT_EQ(outcome("write('ran');\n" + source), "[2: " + message + "]");

    expectOutcomes({
        {"type T = Integer;", "[1: Expected a statement but found \"type\"]"},
        {"var x: TPoint;", "[1: Unknown type \"TPoint\"]"},
        {"var x, X;", "[1: \"X\" is declared twice]"},
        {"const c = [1];\nc[1] := 2", "[2: \"c\" cannot be changed]"},
        {"procedure p; external 'libc.so.6';", "[1: A script cannot call external libraries]"},
        {"procedure p; procedure q; begin end; begin end;",
         "[1: Expected \"begin\" but found \"procedure\"]"},
        {"procedure p; forward; p", "[1: \"p\" has no body]"},
        {"procedure p(a); forward; procedure p(var a); begin end;",
         "[1: \"p\" differs from its forward declaration]"},
        {"procedure p; begin end; x := p", "[1: The procedure \"p\" has no result]"},
    });
}

TEST(Language, RunTimeErrorsCanBeCaught) {
    const std::pair<QString, QString> cases[] = {
        {"a := array(2, 3); a[1, 4] := 0", "Index 4 is outside the bounds 1..3"},
        {"a := array(2, 3); x := a[1]", "A matrix needs two indexes"},
        {"a := [1]; a[1] := a", "An element of an array cannot be an array"},
        {"s := 'ab'; x := s[0]", "Index 0 is outside the text's 1..2"},
        {"x := 'mean: ' + 1", "Expected a number but found the text 'mean: '"},
        {"x := 1 / 0", "Division by zero"},
        {"x := 1 mod 0", "Division by zero"},
        {"x := 9223372036854775807 + 1", "Integer overflow"},
        {"x := (1 shl 63) div -1", "Integer overflow"},
        {"x := abs(1 shl 63)", "Integer overflow"},
        {"x := round(1e19)", "Integer overflow"},
        {"x := 1e308 * 10", "The result is not a finite number"},
        {"x := sqrt(-1)", "The result is not a finite number"},
        {"x := arrln([1, 0])", "The result is not a finite number"},
        {"x := Format('%d %d', [1])", "The format needs more values"},
        {"x := vector(-1)", "The size of an array cannot be negative"},
        {"x := array(1 shl 40, 1 shl 40)", "The script's texts and arrays need more than 1 GB"},
        {"x := arrmult(array(20000, 1), array(1, 20000))",
         "The script's texts and arrays need more than 1 GB"},
        {"write(1:1 shl 40)", "The script's texts and arrays need more than 1 GB"},
    };
    for (const auto &[source, message] : cases) {
        EXPECT_EQ(outcome("write('ran');\n" + source), "ran[2: " + message + "]");
        EXPECT_EQ(outcome("try " + source + " except on E: Exception do write(E.Message) end"), message);
    }
}

TEST(Language, AnErrorNamesTheInnermostStatement) {
    expectOutcomes({
        {"function f(x);\nbegin\n f := 1 / x\nend;\ny := f(0)", "[3: Division by zero]"},
        {"function f(x);\nbegin\n f := x\nend;\ny := 1 / f(0)", "[5: Division by zero]"},
        {"x := 1; { a\ncomment }\nwhile 1 / x > 0 do\n x := 0", "[3: Division by zero]"},
        {"try\n x := 1 / 0\nfinally\n write('f')\nend", "f[2: Division by zero]"},
        {"try\n x := 1 / 0\nexcept\n raise\nend", "[2: Division by zero]"},
        {"procedure p;\nbegin\n p\nend;\np", "[3: Calls are nested too deeply]"},
    });
}

TEST(Language, CountsTheMemoryOfAllValuesTogether) {
    const Allotment allButTenMegabytes((1 << 30) - 10e6);
    const QString tooMuch = "The script's texts and arrays need more than 1 GB]";
    // Assigning shares an array, so four names cost one copy, and nine rounds fit because replaced
    // vectors are given back. In the second case b[1] := 1 needs a copy of its own, which exceeds
    // the ten million bytes left. Texts stored as elements are counted too.
    expectOutcomes({
        {"for i := 1 to 9 do a := vector(200000); b := a; c := a; d := a; write('shared')", "shared"},
        {"a := vector(400000); b := a;\nb[1] := 1", "[2: " + tooMuch},
        {"s := 'x'; while true do s := s + s", "[1: " + tooMuch},
        {"a := vector(400000); for i := 1 to 400000 do a[i] := IntToStr(i)", "[1: " + tooMuch},
        {"AssignFile(f, '/dev/zero'); Reset(f); ReadLn(f, s)", "[1: " + tooMuch},
    });
}

// With room for one copy only, these fail if they ever make a second.
TEST(Language, StoresInPlaceWhatIsNotShared) {
    const Allotment allButTenMegabytes((1 << 30) - 10e6);
    // Passing a to first() and mean() and changing it through var in put() must all work on the
    // one copy.
    EXPECT_EQ(outcome("function first(v); begin first := v[1] end; procedure put(var v); begin v[2] := 2 end;"
                      "a := vector(400000); a[1] := 1; a[3] := first(a) + mean(a); put(a); write(a[2])"),
              "2");
}

TEST(Language, BeingStoppedPassesEveryHandler) {
    // Expecting no output means that neither finally nor except ran and no error was reported.
    // f(100) makes two calls at each level, about 2^100, so it has no end in practice.
    for (const QString endless :
         {"while true do", "repeat until false", "for i := 1 to 1 shl 62 do", "sleep(1 shl 62)",
          "x := f(100)", "a := array(1500, 1500); for i := 1 to 1500 do a[i, i] := i; a := inv(a)"})
        EXPECT_EQ(outcome("function f(n); begin if n > 0 then f := f(n - 1) + f(n - 1) end;"
                          "try try "
                              + endless + " finally write('f') end except write('e') end; write('on')",
                          true),
                  "")
            << endless.toStdString();
}

TEST(Language, ReadsAndWritesTextFiles) {
    const QTemporaryDir folder;
    const QString assign = "var f: TextFile; AssignFile(f, '" + folder.filePath("taxa.txt") + "'); ";
    // Must come before the first Rewrite, while the file does not exist yet.
    EXPECT_TRUE(outcome(assign + "Append(f)").startsWith("[1: Could not open"));
    expectOutcomes({
        {assign + "Rewrite(f); Write(f, #$FEFF'Ærø', 1.5:5:2, #13#10); WriteLn(f)", ""},
        {assign
             + "Append(f); Write(f, 'last'); CloseFile(f); Reset(f);"
               "while not Eof(f) do begin ReadLn(f, s); Write(s, length(s), '|') end",
         "Ærø 1.508|0|last4|"},
        {assign + "Reset(f); Write(f, 1)", "[1: The file is not open for writing]"},
        {"var f: TextFile; Write(f, 1)", "[1: The file is not open for writing]"},
    });
    EXPECT_TRUE(
        outcome("AssignFile(f, '/dev/full'); Rewrite(f);\nWriteLn(f, 1)").startsWith("[2: Could not write"));
}
