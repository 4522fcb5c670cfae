# R's seconds for the jobs of models_benchmark.cpp.
set.seed(1)
timed <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")
noisy <- function(n, curve) {
    x <- seq(0, 10, length.out = n)
    data.frame(x = x, y = curve(x) + rnorm(n, sd = 0.3))
}

timed("line/ordinary/5000", with(noisy(5000, function(x) 1 + x), {
    design <- cbind(1, x)
    for (k in 1:1999) {
        i <- sample(5000, replace = TRUE)
        .lm.fit(design[i, ], y[i])
    }
    for (k in 1:9999) cor(x, sample(y))
}))

timed("line/robust/200", with(noisy(200, function(x) 1 + x), for (k in 1:2000) {
    i <- sample(200, replace = TRUE)
    MASS::lqs(x[i], y[i], method = "lts", nsamp = 500)
}))

growth <- noisy(200, function(x) 30 / (1 + 10 * exp(-0.6 * x)))
timed("logistic/200", for (k in 1:1999)
    nls(y ~ a / (1 + b * exp(-c * x)), growth[sample(200, replace = TRUE), ], c(a = 30, b = 10, c = 0.6)))

for (n in c(10, 100, 10000)) timed(paste0("power/", n), {
    points <- noisy(n, function(x) 10 + 30 * (x / 10)^2.5)
    nls(y ~ cbind(x^b, 1), points, c(b = 2), algorithm = "plinear")
})

timed("periods/2000", with(noisy(2000, function(x) sin(x) + sin(3 * x) + sin(7 * x) + sin(20 * x)), {
    settled <- matrix(1, 2000)
    waves <- function(cycles) cbind(cos(pi / 5 * cycles * x), sin(pi / 5 * cycles * x))
    best <- function(trials)
        trials[which.min(sapply(trials, function(f) sum(.lm.fit(cbind(settled, waves(f)), y)$residuals^2)))]
    for (k in 1:4) {
        peak <- best(seq(1, 1000, length.out = 2000))
        settled <- cbind(settled, waves(best(seq(peak - 0.5, peak + 0.5, length.out = 1000))))
    }
}))

timed("loessBootstrap/2000", with(noisy(2000, sin), {
    residuals <- y - lowess(x, y, f = 0.2, iter = 2, delta = 0)$y
    for (k in 1:999) lowess(x, y + sample(residuals, replace = TRUE), f = 0.2, iter = 2, delta = 0)
}))

for (n in c(100, 2500, 10000))
    timed(paste0("splineOptimum/", n), with(noisy(n, sin), smooth.spline(x, y, all.knots = TRUE, cv = TRUE)))

for (n in c(30, 60, 100))
    timed(paste0("splineBootstrap/", n), with(noisy(n, sin), for (k in 1:1000)
        smooth.spline(x, y + rnorm(n, sd = 0.1), all.knots = TRUE, cv = TRUE)))
