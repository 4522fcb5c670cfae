# The benchmarks' jobs in R: the benchmark's name and R's seconds.
suppressMessages(library(vegan))
data(BCI)
plots <- as.matrix(BCI)
rich <- t(sapply(0:19, function(j) ceiling(500 / ((0:299 + j) %% 300 + 1))))
timed <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")
limits <- function(replicates) apply(replicates, 2, quantile, c(0.025, 0.975))
resample <- function(x, n) t(rmultinom(n, sum(x), x[x > 0]))

timed("indexLimits", apply(plots, 1, function(x) {
    y <- resample(x, 9999)
    limits(cbind(specnumber(y), diversity(y), diversity(y, "simpson"), rowSums(lgamma(y + 1)), apply(y, 1, max),
                 rowSums(y == 1), rowSums(y == 2)))
}))
timed("permutationTest", {
    y <- t(do.call(cbind, r2dtable(9999, colSums(rich[1:2, ]), rowSums(rich[1:2, ]))))
    cbind(specnumber(y), diversity(y), diversity(y, "simpson"), fisher.alpha(y), apply(y, 1, max))
})
timed("profileLimits", apply(rich, 1, function(x) limits(renyi(resample(x, 2000), 0:99 / 25, hill = TRUE))))
timed("profileOfMillions", limits(renyi(resample(ceiling(2.4e6 / 1:300), 2000), 0:99 / 25, hill = TRUE)))
timed("rarefaction", rarefy(rich[1, ], seq_len(sum(rich[1, ])), se = TRUE))
timed("rarefactionOfReads, 2 of its 984 sizes", rarefy(ceiling(1.2e5 / 1:2000), c(1, 50001), se = TRUE))
timed("distinctness", {
    apart <- function(level) outer(level, level, "!=")
    i <- 0:224
    distances <- as.dist(1 + apart(i %/% 2) + apart(i %/% 8) * (1 + apart(i %% 5)))
    pool <- rep(1:225, colSums(plots))
    for (n in rowSums(plots)) taxondive(t(replicate(1000, tabulate(sample(pool, n), 225))), distances)
})
