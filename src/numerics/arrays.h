// Vectors and matrices whose elements are numbered from 1, as the sheet's rows and columns are.
// Data numbered from 0 travel as std::vector, which does not convert to these.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <type_traits>
#include <vector>

#ifdef DARV_CHECK_RANGES
#include <cstdio>
#include <cstdlib>
#endif

namespace num {

// Marks a missing observation; compared for exact equality.
inline constexpr double missing = 2147483647.0;
inline bool isMissing(double x) { return x == missing; }

namespace detail {
#ifdef DARV_CHECK_RANGES
inline void checkIndex(int i, int n) {
    if (i < 1 || i > n) {
        std::fprintf(stderr, "index %d outside 1..%d\n", i, n);
        std::abort();
    }
}
#else
inline void checkIndex(int, int) {}
#endif
} // namespace detail

// Elements 1..size() owned by somebody else: a Vector, or a row of a Matrix.
template <class T> class View {
public:
    View() = default;
    View(T *first, int size) : first(first), count(size) {}
    template <class U, std::enable_if_t<std::is_same_v<const U, T>, int> = 0>
    View(const View<U> &other) : first(other.begin()), count(other.size()) {}

    T &operator[](int i) const {
        detail::checkIndex(i, count);
        return first[i - 1];
    }
    int size() const { return count; }
    T *begin() const { return first; }
    T *end() const { return first + count; }
    View head(int n) const { return View(first, std::min(n, count)); }

private:
    T *first = nullptr;
    int count = 0;
};

template <class T> class Vector {
public:
    Vector() = default;
    explicit Vector(int size) : values(static_cast<std::size_t>(size)) {}
    Vector(int size, T value) : values(static_cast<std::size_t>(size), value) {}
    Vector(std::initializer_list<T> list) : values(list) {}
    explicit Vector(View<const T> view) : values(view.begin(), view.end()) {}

    T &operator[](int i) {
        detail::checkIndex(i, size());
        return values[static_cast<std::size_t>(i - 1)];
    }
    const T &operator[](int i) const {
        detail::checkIndex(i, size());
        return values[static_cast<std::size_t>(i - 1)];
    }
    int size() const { return static_cast<int>(values.size()); }
    bool empty() const { return values.empty(); }
    T *begin() { return values.data(); }
    T *end() { return values.data() + values.size(); }
    const T *begin() const { return values.data(); }
    const T *end() const { return values.data() + values.size(); }
    void push_back(const T &value) { values.push_back(value); }
    void reserve(int size) { values.reserve(static_cast<std::size_t>(size)); }
    void resize(int size) { values.resize(static_cast<std::size_t>(size)); }

    operator View<T>() { return {begin(), size()}; }
    operator View<const T>() const { return {begin(), size()}; }
    View<T> head(int n) { return View<T>(*this).head(n); }
    View<const T> head(int n) const { return View<const T>(*this).head(n); }

    bool operator==(const Vector &) const = default;

private:
    std::vector<T> values;
};

// Rows 1..rows() of columns 1..columns(), in one block; a[i] is row i.
template <class T> class Matrix {
public:
    Matrix() = default;
    Matrix(int rows, int columns)
        : values(static_cast<std::size_t>(rows) * static_cast<std::size_t>(columns)),
          rowCount(rows),
          columnCount(columns) {}
    Matrix(std::initializer_list<std::initializer_list<T>> rows)
        : rowCount(static_cast<int>(rows.size())),
          columnCount(rows.size() ? static_cast<int>(rows.begin()->size()) : 0) {
        for (const auto &row : rows) values.insert(values.end(), row.begin(), row.end());
    }

    View<T> operator[](int i) {
        detail::checkIndex(i, rowCount);
        return {values.data() + offset(i), columnCount};
    }
    View<const T> operator[](int i) const {
        detail::checkIndex(i, rowCount);
        return {values.data() + offset(i), columnCount};
    }
    int rows() const { return rowCount; }
    int columns() const { return columnCount; }
    bool empty() const { return values.empty(); }
    T *data() { return values.data(); }
    const T *data() const { return values.data(); }

    Vector<T> column(int j) const {
        Vector<T> result(rowCount);
        for (int i = 1; i <= rowCount; ++i) result[i] = (*this)[i][j];
        return result;
    }

    bool operator==(const Matrix &) const = default;

private:
    std::size_t offset(int i) const {
        return static_cast<std::size_t>(i - 1) * static_cast<std::size_t>(columnCount);
    }

    std::vector<T> values;
    int rowCount = 0;
    int columnCount = 0;
};

// A letter for each dimension: D double, E extended (long double), I int.
using TarrayD = Vector<double>;
using TarrayDD = Matrix<double>;
using TarrayDDD = Vector<TarrayDD>;
using TarrayE = Vector<long double>;
using TarrayEE = Matrix<long double>;
using TarrayI = Vector<int>;
using TarrayII = Matrix<int>;
using TarrayIII = Vector<TarrayII>;
using TarrayCol = Vector<std::uint32_t>; // ARGB

// The usual arguments: values that are read, values that are written.
using Values = View<const double>;
using MutableValues = View<double>;

inline bool hasMissing(Values x) { return std::find(x.begin(), x.end(), missing) != x.end(); }
inline bool hasMissing(const TarrayDD &a) {
    for (int i = 1; i <= a.rows(); ++i)
        if (hasMissing(a[i])) return true;
    return false;
}

} // namespace num
