# The files of picture_benchmark.cpp in R: the name of each and R's seconds.
timed <- function(name, job) cat(name, system.time(job)[["elapsed"]], "\n")
saved <- function(device, draw) {
    device(tempfile())
    draw()
    dev.off()
}
set.seed(1)
points <- cbind(rnorm(100000), rnorm(100000))
scatter <- function() plot(points, pch = 16, cex = 0.5)
x <- 0:99999
curves <- function() {
    plot(range(x), c(0, 350), type = "n")
    for (sample in 1:300) lines(x, (50 + sample) * -expm1(-x / 5000))
}
for (device in c("svg", "pdf")) {
    timed(paste0("saveScatter/", device), saved(get(device), scatter))
    timed(paste0("saveCurves/", device), saved(get(device), curves))
}
