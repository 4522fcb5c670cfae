// The distribution of the studentized range, on which Tukey's comparisons rest.
#pragma once

namespace num {

// P(studentized range < q) for cc means, the largest of rr ranges and df degrees of freedom, by quadrature.
// NaN for df < 2, rr < 1 or cc < 2.
double ptukey(double q, double rr, double cc, double df);

// The same for infinite degrees of freedom.
double wprob(double w, double rr, double cc);

// The same probability for r means and v degrees of freedom by algorithm AS 190; 0 for v < 1 or r < 2.
double prtrng(double q, double v, double r);

} // namespace num
