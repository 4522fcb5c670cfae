# The jobs of the benchmarks with vegan and ape: their names, and the seconds they take.
suppressMessages({library(vegan); library(ape)})
set.seed(1)
normal <- function(rows, columns) matrix(rnorm(rows * columns), rows, dimnames = list(seq_len(rows), NULL))
timed <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")

x <- normal(200, 80)
a <- gl(4, 50)
b <- gl(2, 1, 200)
withPairs <- function(test) {
    test(dist(x), a)
    for (pair in combn(levels(a), 2, simplify = FALSE)) test(dist(x[a %in% pair, ]), droplevels(a[a %in% pair]))
}
timed("anosim", withPairs(function(d, g) anosim(d, g, permutations = 9999)))
timed("permanova", withPairs(function(d, g) adonis2(d ~ g, permutations = 9999)))
timed("twoway_permanova", adonis2(dist(x) ~ a * b, permutations = 9999))
timed("mantel", mantel(dist(x), dist(normal(200, 80)), permutations = 9999))

x <- normal(3000, 50)
methods <- c(average = "average", single = "single", ward = "ward.D2")
for (name in names(methods)) timed(paste0("dendrogram/", name, "/3000"), {
    d <- dist(x)
    cor(d, cophenetic(hclust(d, methods[[name]])))
})
timed("neighbour_joining", nj(dist(x[1:1500, ])))

x <- x[1:100, ]
bootstrap <- function(tree, rooted) boot.phylo(tree(x), x, tree, B = 1000, quiet = TRUE, rooted = rooted)
timed("dendrogram_bootstrap", bootstrap(function(x) as.phylo(hclust(dist(x), "average")), TRUE))
timed("joining_bootstrap", bootstrap(function(x) nj(dist(x)), FALSE))
