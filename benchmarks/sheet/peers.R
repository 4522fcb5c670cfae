# Burnaby's removal of size, with the numbers read from texts and written to texts as in a sheet.
for (size in list(c(100, 3000), c(3000, 100))) {
    cells <- matrix(sprintf("%.6g", rnorm(prod(size))), size[1])
    seconds <- system.time({
        x <- matrix(as.numeric(cells), size[1])
        v <- prcomp(x, rank. = 1)$rotation
        sprintf("%.7g", x - x %*% v %*% t(v))
    })[["elapsed"]]
    cat(sprintf("sizeRemoval/%d/%d %.0f ms\n", size[1], size[2], 1000 * seconds))
}
