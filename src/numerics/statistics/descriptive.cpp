#include "numerics/statistics/descriptive.h"

#include "numerics/sorting.h"

#include <cmath>

namespace num {

namespace {

// The mean is taken of the differences from the first known value, so that equal values have
// exactly that mean, and variance 0.
class RunningMean {
public:
    void add(double x) {
        if (count++ == 0) first = x;
        sum += x - first;
    }
    int known() const { return count; }
    double value() const { return count ? first + sum / count : 0; }

private:
    double first = 0;
    double sum = 0;
    int count = 0;
};

RunningMean runningMean(Values x) {
    RunningMean result;
    for (double value : x)
        if (!isMissing(value)) result.add(value);
    return result;
}

} // namespace

double mean(Values x) { return runningMean(x).value(); }

double total(Values x) {
    double sum = 0;
    for (double value : x)
        if (!isMissing(value)) sum += value;
    return sum;
}

double variance(Values x) {
    const RunningMean average = runningMean(x);
    if (average.known() < 2) return 0;
    const double mu = average.value();
    double squares = 0;
    for (double value : x)
        if (!isMissing(value)) squares += (value - mu) * (value - mu);
    return squares / (average.known() - 1);
}

double stdev(Values x) { return std::sqrt(variance(x)); }

double standardError(Values x) {
    const auto known = x.size() - std::count_if(x.begin(), x.end(), isMissing);
    return known > 0 ? stdev(x) / std::sqrt(known) : 0;
}

double covariance(Values x, Values y) {
    RunningMean meanx, meany;
    for (int i = 1; i <= x.size(); ++i) {
        if (isMissing(x[i]) || isMissing(y[i])) continue;
        meanx.add(x[i]);
        meany.add(y[i]);
    }
    if (meanx.known() < 2) return 0;
    const double mux = meanx.value(), muy = meany.value();
    double products = 0;
    for (int i = 1; i <= x.size(); ++i)
        if (!isMissing(x[i]) && !isMissing(y[i])) products += (x[i] - mux) * (y[i] - muy);
    return products / (meanx.known() - 1);
}

Moments moments(Values x) {
    const double n = x.size();
    Moments result{mean(x)};
    double s2 = 0, s3 = 0, s4 = 0;
    for (double value : x) {
        const double d = value - result.mean, squared = d * d;
        s2 += squared;
        s3 += squared * d;
        s4 += squared * squared;
    }
    if (s2 == 0) return result;
    result.variance = s2 / (n - 1);
    const double sd = std::sqrt(result.variance);
    s3 /= result.variance * sd;
    s4 /= result.variance * result.variance;
    if (n > 2) result.skewness = n / ((n - 1) * (n - 2)) * s3;
    result.kurtosis = n <= 3 ? s4 / n - 3
                             : n * (n + 1) / ((n - 1) * (n - 2) * (n - 3)) * s4
                                   - 3 * (n - 1) * (n - 1) / ((n - 2) * (n - 3));
    return result;
}

double skewness(Values x) { return moments(x).skewness; }
double kurtosis(Values x) { return moments(x).kurtosis; }

double geomean(Values x) {
    if (x.size() == 0) return 0;
    double logs = 0;
    for (double value : x) {
        if (value <= 0) return 0;
        logs += std::log(value);
    }
    return std::exp(logs / x.size());
}

double median(Values x) {
    const int n = x.size();
    if (n == 0) return 0;
    TarrayD copy(x);
    const double upper = select(n / 2 + 1, copy);
    return n % 2 ? upper : (select(n / 2, copy) + upper) / 2;
}

double percentile(Values sorted, double p) {
    const int n = sorted.size();
    if (n == 0) return 0;
    const double r = (n + 1.0) * p;
    if (!(r > 1)) return sorted[1];
    if (r >= n) return sorted[n];
    const int i = static_cast<int>(r);
    return sorted[i] + (r - i) * (sorted[i + 1] - sorted[i]);
}

double nearestPercentile(Values sorted, double p) {
    const int n = sorted.size();
    if (n == 0) return 0;
    const double r = std::nearbyint((n + 1.0) * p); // halves to even
    return sorted[static_cast<int>(std::clamp(r, 1.0, double(n)))];
}

int fillmissing(TarrayDD &a) {
    Vector<RunningMean> means(a.columns());
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j)
            if (!isMissing(a[i][j])) means[j].add(a[i][j]);

    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j)
            if (isMissing(a[i][j]) && means[j].known()) a[i][j] = means[j].value();

    for (int j = 1; j <= a.columns(); ++j)
        if (!means[j].known()) return j;
    return 0;
}

} // namespace num
