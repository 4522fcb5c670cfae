# The jobs of morphometrics_benchmark.cpp in R: the name of each and its seconds. Hangle has no peer.
timed <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")
around <- function(mean, rows, noise) t(mean + matrix(rnorm(rows * length(mean), sd = noise), length(mean)))
landmarks <- function(rows, columns) around(sin(1.7 * (1:columns - 1)^2), rows, 0.05)
set.seed(1)

options(rgl.useNULL = TRUE)
invisible(loadNamespace("shapes"))
specimens <- aperm(array(t(landmarks(2000, 150)), c(3, 50, 2000)), c(2, 1, 3))
timed("procrustes", shapes::procGPA(specimens, pcaoutput = FALSE, distances = FALSE))

x <- landmarks(200, 60)
timed("relativeWarps", {
    prcomp(x)
    for (b in 1:1000) svd(scale(x[sample(200, replace = TRUE), ], scale = FALSE), nu = 0)
})

angle <- 2 * pi * (0:499) / 500
radius <- 1 + 0.2 * cos(3 * angle) + 0.1 * sin(5 * angle)
x <- around(2 * radius * cos(angle), 1000, 0.002)
y <- around(radius * sin(angle), 1000, 0.002)
timed("efaComponents", prcomp(t(sapply(1:1000, function(i) {
    steps <- cbind(diff(c(x[i, ], x[i, 1])), diff(c(y[i, ], y[i, 1])))
    dt <- sqrt(rowSums(steps^2))
    phases <- outer(2 * pi * c(0, cumsum(dt)) / sum(dt), 1:20)
    sums <- rbind(crossprod(steps / dt, diff(cos(phases))), crossprod(steps / dt, diff(sin(phases))))
    sums / rep((1:20)^2, each = 4) / svd(matrix(sums[, 1], 2))$d[1]
}))))
