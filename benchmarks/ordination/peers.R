# R's seconds for the jobs of ordination_benchmark.cpp.
suppressMessages({ library(vegan); library(MASS) })
set.seed(1)
report <- function(name, job) cat(name, system.time(suppressWarnings(job))[["elapsed"]], "\n")

measurements <- function(rows, columns) matrix(rnorm(rows * columns), rows)
community <- function(sites, species, noise = 0.5) {
    dx <- outer(runif(sites), 1:species / species, "-")
    dy <- outer(runif(sites), (0.618 * 1:species) %% 1, "-")
    round(30 * exp(-8 * dx^2 - 4 * dy^2 + noise * measurements(sites, species)))
}

for (tenths in c(5, 15)) {
    counts <- community(500, 60, tenths / 10)
    report(paste0("nmds/", tenths), metaMDS(vegdist(counts), try = 10, trymax = 10, trace = 0))
}

counts <- community(200, 150)
variables <- measurements(200, 6)
report("ccaPermutations", anova(cca(counts ~ variables), by = "axis", permutations = 9999))

x <- measurements(200, 30)
y <- measurements(200, 30)
report("plsPermutations", for (k in 1:9999) svd(crossprod(x[sample(200), ], y), 0, 0))

abund <- decostand(community(1000, 60), "normalize")
env <- rnorm(1000)
pairs <- which(upper.tri(diag(4), diag = TRUE), arr.ind = TRUE)
report("cabfacLeaveOneOut", for (i in 1:1000) {
    f <- abund %*% eigen(crossprod(abund[-i, ]), symmetric = TRUE)$vectors[, 1:4]
    terms <- cbind(1, f, f[, pairs[, 1]] * f[, pairs[, 2]])
    terms[i, ] %*% lm.fit(terms[-i, ], env[-i])$coefficients
})

counts <- community(1000, 60)
report("pcoa", cmdscale(vegdist(counts), k = 60, eig = TRUE))

x <- measurements(10000, 50)
groups <- factor(1:10000 %% 5)
report("ldaJackknife", { predict(lda(x, groups)); lda(x, groups, CV = TRUE) })

for (size in list(c(1000, 200), c(100, 10000), c(5000, 500))) {
    x <- measurements(size[1], size[2])
    report(paste("principalComponents", size[1], size[2], sep = "/"), prcomp(x))
}
