# The jobs of timeseries_benchmark.cpp in R: seconds for each.
set.seed(1)
report <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")
uneven <- function(n) cumsum(runif(n, 0.5, 1.5))

lomb <- function(t, y) {
    for (w in 2 * pi * seq_len(8 * length(t)) / (8 * diff(range(t)))) {
        phase <- w * t - atan2(sum(sin(2 * w * t)), sum(cos(2 * w * t))) / 2
        c <- cos(phase)
        s <- sin(phase)
        sum(y * c)^2 / sum(c^2) + sum(y * s)^2 / sum(s^2)
    }
}
report("periodogram/5000", lomb(uneven(5000), rnorm(5000)))

wwz <- function(t, y) {
    for (tau in seq(min(t), max(t), length.out = 401)) {
        z <- outer(t - tau, 2 * pi * seq(1, 100, length.out = 1001) / diff(range(t)))
        w <- exp(-z^2 / 72)
        c <- cos(z)
        s <- sin(z)
        for (term in list(w, w * c, w * s)) list(colSums(term), colSums(term * c), colSums(term * s), y %*% term)
    }
}
report("weightedWavelets/2000", wwz(uneven(2000), rnorm(2000)))

events <- function(n) {
    for (simulation in 0:1000) {
        phase <- outer(runif(n), 2 * pi / seq(1 / n, 1 / 3, length.out = 500)) %% (2 * pi)
        w <- 1 - 0.1 * (phase < 1)
        sqrt(colSums(w * cos(phase))^2 + colSums(w * sin(phase))^2) / colSums(w)
    }
}
report("events/300", events(300))

redfit <- function(t, nseg) {
    series <- filter(matrix(rnorm(1000 * length(t)), length(t)), 0.5, "recursive")
    power <- 0
    for (rows in list(1:nseg, nseg / 2 + 1:nseg)) {
        phase <- outer(pi * 0:nseg / nseg, t[rows])
        power <- power + (cos(phase) %*% series[rows, ])^2 + (sin(phase) %*% series[rows, ])^2
    }
    apply(power, 1, sort)
}
report("redNoise/3000", redfit(uneven(3000), 2000))

wavelets <- function(x, padded = 65536) {
    transform <- fft(c(x, rep(0, padded - length(x))))
    k <- 2 * pi * (0:(padded - 1)) / padded
    sapply(2 * 2^(0:204 / 16), function(s) Mod(fft(transform * exp(-(s * k - 6)^2 / 2), inverse = TRUE)[seq_along(x)])^2)
}
report("wavelets/30000", wavelets(rnorm(30000)))

report("autocorrelation/50000", acf(rnorm(50000), 25000, plot = FALSE))

x <- arima.sim(list(ar = c(0.6, -0.3, 0.2), ma = c(0.4, 0.3)), 10000)
report("arma/10000", arima(x, c(3, 0, 2), method = "ML"))
