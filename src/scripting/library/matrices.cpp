/*
 * Offers matrix inversion, products, decompositions and covariances to scripts. Each routine
 * copies the script's Array into a num::TarrayDD, runs the numerical library on it and turns the
 * outcome into a new Array. Inversion and the two decompositions also get a Computation, which
 * passes on stop requests and turns a failed result into a script error. The ofArrays wrapper
 * returns an empty Value, without running the routine, if an argument is not an array.
 */
#include "scripting/library/tables.h"

#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/statistics/covariances.h"
#include "scripting/library/numericarrays.h"

namespace scripting {

namespace {

// Keeps the host served while the numerical library works.
class Computation : public num::Context {
public:
    explicit Computation(const Call &call) : machine(call.machine) {}

    bool stopAsked() const override { return machine.stopAsked(); }

    void require(bool succeeded) const {
        machine.poll();
        if (!succeeded) scripting::fail(QString::fromStdString(message()));
    }

private:
    Machine &machine;
};

// Called before the work is done, not only when its result is stored.
void checkResultSize(int rows, int columns) {
    // The product is formed as a double because 50000 by 50000 already exceeds a 32-bit int. Each
    // element counts twice, once as a number and once as a script Value.
    checkRoom(double(rows) * columns * (sizeof(double) + sizeof(Value)));
}

num::TarrayDD completeMatrix(const Array &a) {
    num::TarrayDD numbers = numbersOf(a, rowsOf(a), columnsOf(a));
    if (num::hasMissing(numbers)) fail("The matrix has missing values");
    return numbers;
}

num::TarrayDD squareMatrix(const Array &a) {
    if (rowsOf(a) != columnsOf(a)) fail("The matrix is not square");
    return completeMatrix(a);
}

bool isSymmetric(const num::TarrayDD &a) {
    constexpr double rounding = 1e-10;
    double largest = 0, difference = 0;
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= i; ++j) {
            largest = std::max(largest, std::abs(a[i][j]));
            difference = std::max(difference, std::abs(a[i][j] - a[j][i]));
        }
    // The tolerance grows with the largest element: at 1000 a difference of 1e-8 still passes. A
    // matrix of zeros passes because equality is allowed.
    return difference <= rounding * largest;
}

// The vectors as columns and their values in one more, the largest first.
Array decomposition(num::TarrayD values, num::TarrayDD vectors) {
    num::eigsrt(values, vectors);
    // Two values give a 2 by 3 array with the values in column 3; the one in row i belongs to the
    // vector in column i.
    const int n = values.size();
    return matrixOf(n, n + 1, [&](int i, int j) { return j <= n ? vectors[i][j] : values[i]; });
}

Value inverse(const Call &call) {
    const Array &a = call[0].toArray();
    // Must come before squareMatrix, where columnsOf would fail on a vector; here a vector gives
    // an empty Value.
    if (a.dimensions() != 2) return {};
    num::TarrayDD numbers = squareMatrix(a);
    Computation computation(call);
    // Gauss leaves the inverse in numbers, so they are returned after require has passed.
    computation.require(num::Gauss(numbers, computation));
    return matrixOf(numbers);
}

Value product(const Call &call) {
    const Array &a = call[0].toArray(), &b = call[1].toArray();
    // Thin inputs can have a huge product: 10000 by 1 times 1 by 10000 has 100 million elements.
    checkResultSize(rowsOf(a), columnsOf(b));
    if (columnsOf(a) != rowsOf(b))
        fail(QString("The first matrix has %1 columns, but the second %2 rows")
                 .arg(columnsOf(a))
                 .arg(rowsOf(b)));
    return matrixOf(num::product(completeMatrix(a), completeMatrix(b)));
}

Value singularValues(const Call &call) {
    const Array &a = call[0].toArray();
    // The vectors form a square of the column count, so a 2 by 1000 matrix asks for 1000 by 1000.
    checkResultSize(columnsOf(a), columnsOf(a));
    num::TarrayDD numbers = completeMatrix(a), vectors;
    num::TarrayD values;
    Computation computation(call);
    computation.require(num::svdcmp(numbers, values, vectors, computation));
    return decomposition(std::move(values), std::move(vectors));
}

Value eigenvalues(const Call &call) {
    const Array &a = call[0].toArray();
    num::TarrayDD numbers = squareMatrix(a), vectors;
    if (!isSymmetric(numbers)) fail("The matrix is not symmetric");
    num::TarrayD values;
    Computation computation(call);
    computation.require(num::eigensym(std::move(numbers), values, vectors, computation));
    return decomposition(std::move(values), std::move(vectors));
}

Value covariances(const Call &call) {
    const Array &a = call[0].toArray();
    checkResultSize(columnsOf(a), columnsOf(a));
    // Missing values are let through here, unlike in the other routines, which use completeMatrix.
    return matrixOf(num::pairwiseCovariances(numbersOf(a, rowsOf(a), columnsOf(a))));
}

// Gives nothing unless all arguments are arrays.
Builtin ofArrays(const char *name, std::size_t count, Value (*routine)(const Call &)) {
    return {name, count, [routine](const Call &call) {
                return std::ranges::all_of(call.arguments, &Value::isArray) ? routine(call) : Value();
            }};
}

} // namespace

void addMatrices(Library &library) {
    library.addRoutines({
        ofArrays("inv", 1, inverse),
        ofArrays("arrmult", 2, product),
        ofArrays("svd", 1, singularValues),
        ofArrays("eig", 1, eigenvalues),
        ofArrays("cov", 1, covariances),
    });
}

} // namespace scripting
