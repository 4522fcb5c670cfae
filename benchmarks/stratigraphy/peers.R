# R has no peer for the three methods of correlation.
set.seed(1)
values <- matrix(rnorm(8 * 20000), ncol = 8)
chart <- function() {
  png(tempfile(), 860, 375, type = "cairo")
  par(mfrow = c(1, 8), mar = c(3, 1, 3, 1))
  for (j in 1:8) plot(values[, j], seq_len(nrow(values)), type = "l", yaxt = "n", ann = FALSE)
  dev.off()
}
cat("chart", system.time(chart())[["elapsed"]], "\n")
