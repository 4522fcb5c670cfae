# The loops of scripting_benchmark.cpp in R, within functions so that they are byte-compiled: name and seconds.
timed <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")

loop <- function(n) {
    s <- 0
    for (i in 1:n) if (i %% 3 != 0) s <- s + sqrt(i)
}
matrixProduct <- function(n) {
    a <- b <- c <- matrix(0, n, n)
    for (i in 1:n) for (j in 1:n) { a[i, j] <- i / j; b[i, j] <- j / i }
    for (i in 1:n) for (j in 1:n) {
        s <- 0
        for (k in 1:n) s <- s + a[i, k] * b[k, j]
        c[i, j] <- s
    }
}
fib <- function(k) if (k < 2) k else fib(k - 1) + fib(k - 2)

timed("loop/10000000", loop(1e7))
timed("matrixProduct/250", matrixProduct(250))
timed("fibonacci/30", fib(30))
