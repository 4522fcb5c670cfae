# The job of resultgrid_benchmark.cpp in R: its name and R's seconds.
table <- matrix(rnorm(4e6), 2000)
cat("copyTable", system.time(write.table(signif(table, 5), tempfile(), sep = "\t", quote = FALSE))[["elapsed"]], "\n")
