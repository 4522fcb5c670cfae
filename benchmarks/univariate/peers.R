# The jobs of tests_benchmark.cpp; needs the packages coin, nortest and pcaPP.
suppressMessages(library(coin))
set.seed(1)
report <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")

x <- matrix(rnorm(200 * 10), 200)
pairs <- asplit(combn(10, 2), 2)
report("correlation/kendall", for (p in pairs) replicate(9999, pcaPP::cor.fk(x[, p[1]], sample(x[, p[2]]))))
report("correlation/pearson", for (p in pairs)
    pvalue(independence_test(x[, p[1]] ~ x[, p[2]], distribution = approximate(9999))))

x <- matrix(rnorm(2000 * 200), 2000)
report("correlation/partial", solve(cor(x)))

jb <- function(x) {
    d <- x - mean(x)
    length(x) / 6 * (mean(d^3)^2 / mean(d^2)^3 + (mean(d^4) / mean(d^2)^2 - 3)^2 / 4)
}
report("normality", replicate(4 * 9999, c(nortest::ad.test(rnorm(500))$statistic, jb(rnorm(500)))))

a <- rnorm(1000)
b <- rnorm(1000)
report("paired", pvalue(wilcoxsign_test(a ~ b, distribution = approximate(99999))))
report("oneway", pvalue(oneway_test(a ~ gl(5, 200), distribution = approximate(99999))))

fisher <- function(counts) fisher.test(matrix(counts, 4, byrow = TRUE), workspace = 2e7)
report("fisher/even", fisher(c(7, 4, 6, 9, 5, 5, 8, 3, 6, 7, 4, 6, 9, 5, 4, 8, 5, 7, 4, 8)))
report("fisher/uneven", fisher(c(12, 2, 4, 9, 4, 3, 11, 3, 6, 6, 2, 6, 12, 5, 3, 7, 4, 6, 3, 12)))
