# The jobs of spatial_benchmark.cpp in R: the name of each and its seconds.
timed <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")
pattern <- function(n) cbind(x = runif(n), y = runif(n))
set.seed(1)

spatial::ppregion(0, 1, 0, 1)
timed("ripley/2000", spatial::Kenvl(0.5, 400, spatial::Psim(2000)))

timed("correlationLength/2000", for (r in 1:999) {
    d <- dist(pattern(2000))
    c(mean(d), tabulate(round(100 * d / sqrt(0.5) + 1), 100))
})

timed("spanningTree/1000", for (r in 1:999) {
    d <- hclust(dist(pattern(1000)), "single")$height
    c(mean(d), tabulate(round(80 * d / sqrt(2) + 1), 10))
})

p <- pattern(100000)
z <- rnorm(100000)
timed("inverseDistances/100000", for (x in seq(0, 1, length = 100)) for (y in seq(0, 1, length = 100)) {
    d <- (p[, 1] - x)^2 + (p[, 2] - y)^2
    near <- which(d <= sort(d, partial = 10)[10])
    sum(z[near] / sqrt(d[near])) / sum(1 / sqrt(d[near]))
})

for (n in c(20000, 100000))
    timed(paste0("semivariogram/", n), spatial::variogram(spatial::surf.ls(1, p[1:n, 1], p[1:n, 2], z[1:n]), 10, plotit = FALSE))

spherical <- function(d) { t <- pmin(d, 1); t * (1.5 - 0.5 * t^2) }
nodes <- expand.grid(x = seq(0, 1, length = 100), y = seq(0, 1, length = 100))
for (n in c(1000, 5000)) {
    p <- pattern(n)
    z <- c(rnorm(n), 0)
    timed(paste0("kriging/", n), {
        inverse <- solve(rbind(cbind(spherical(as.matrix(dist(p))), 1), c(rep(1, n), 0)))
        g <- rbind(spherical(sqrt(outer(p[, 1], nodes$x, "-")^2 + outer(p[, 2], nodes$y, "-")^2)), 1)
        lambda <- inverse %*% g
        list(z %*% lambda, sqrt(pmax(colSums(lambda * g), 0)), inverse %*% z / diag(inverse))
    })
}

p <- pattern(10000)
timed("gaussianDensity/10000", MASS::kde2d(p[, 1], p[, 2], h = 4 * 0.05, n = 500))
