#include "sheet/menu.h"

#include "document/rearrange.h"
#include "document/rowscolumns.h"
#include "document/transform.h"
#include "sheet/aboutform.h"
#include "sheet/boxcoxform.h"
#include "sheet/counterform.h"
#include "sheet/expressionform.h"
#include "sheet/findform.h"
#include "sheet/helpform.h"
#include "sheet/interpolationform.h"
#include "sheet/mainform.h"
#include "sheet/rowcolorsform.h"
#include "sheet/sheetcommands.h"
#include "sheet/sizeremovalform.h"
#include "sheet/uninformativeform.h"

template <class Form> static MenuAction searches() {
    return [](TmainForm &mainForm) { getform<Form>(mainForm).execute(*mainForm.MainGrid); };
}

static void openHelp(TmainForm &mainForm) { openform<ThelpForm>(mainForm).execute("qrc:/help/index.html"); }

static MenuAction files(void (FileCommands::*command)()) {
    return [command](TmainForm &mainForm) { (mainForm.files.*command)(); };
}

// Top menu, submenu, caption, shortcut, name, and what the command does where the sheet does it itself.
// clang-format off
static QList<MenuCommand> menuTable() {
    return {
        {"File", "", "New", "", "MenuNew", files(&FileCommands::newDocument)},
        {"File", "", "Open ...", "Ctrl+O", "MenuOpen", files(&FileCommands::open)},
        {"File", "", "Save", "Ctrl+S", "MenuSave", files(&FileCommands::save)},
        {"File", "", "Save as ...", "", "MenuSaveAs", files(&FileCommands::saveAs)},
        {"File", "", "About ...", "", "MenuAbout", opens<TaboutForm>},
        {"File", "", "Exit", "Ctrl+Q", "MenuExit", &TmainForm::close},

        {"Edit", "", "Undo", "Ctrl+Z", "MenuItemUndo", &TmainForm::undo},
        {"Edit", "", "Redo", "Ctrl+Y; Ctrl+Shift+Z", "MenuItemRedo", &TmainForm::redo},
        {"Edit", "", "Cut", "Ctrl+X; Shift+Del", "MenuItemCut", &TmainForm::cut},
        {"Edit", "", "Copy", "Ctrl+C; Ctrl+Ins", "MenuItemCopy", &TmainForm::copy},
        {"Edit", "", "Paste", "Ctrl+V; Shift+Ins", "MenuItemPaste", &TmainForm::paste},
        {"Edit", "", "Select all", "Ctrl+A", "MenuItemSelall", &TmainForm::selectAll},
        {"Edit", "", "Insert more rows ...", "", "MenuItemInsertrows", inserts("Insert more rows", "Number of rows:", insertRows)},
        {"Edit", "", "Insert more columns ...", "", "MenuItemInsertcols", inserts("Insert more columns", "Number of columns:", insertColumns)},
        {"Edit", "", "Remove", "", "MenuItemRemove", removeWhole},
        {"Edit", "", "Remove uninformative rows/columns ...", "", "MenuItemRemUninform", opens<TremovenodataForm>},
        {"Edit", "", "Row colors/symbols ...", "", "MenuItemColsym", opens<TrowcolsymForm>},
        {"Edit", "", "Find ...", "", "MenuItemFind", searches<TfindForm>()},
        {"Edit", "", "Replace ...", "", "MenuItemReplace", searches<TreplaceForm>()},
        {"Edit", "", "Counter ...", "", "MenuItemCounter", opens<TcounterForm>},
        {"Edit", "Rearrange", "Transpose", "", "MenuItemTranspose", reshapes(transpose)},
        {"Edit", "Rearrange", "Grouped columns to multivar ...", "", "MenuItemGroupcolMulti", groups("Enter number of columns per group", "Cols/group:", groupColumns)},
        {"Edit", "Rearrange", "Grouped rows to multivar ...", "", "MenuItemGrouprowMultivar", groups("Enter number of rows per group", "Rows/group:", groupRows)},
        {"Edit", "Rearrange", "Observations to contingency table", "", "MenuItemNomtoConting", rearranges(contingencyTable)},
        {"Edit", "Rearrange", "Stack grouped rows into columns", "", "MenuItemStackGroups", rearranges(stackGroups)},
        {"Edit", "Rearrange", "Value pairs to matrix", "", "MenuItemValuePairs", reshapes(valuePairsToMatrix)},
        {"Edit", "Rearrange", "Sort ascending", "", "sortascMenuItem", edits(sortAscending)},
        {"Edit", "Rearrange", "Sort descending", "", "MenuItemSortdesc", edits(sortDescending)},

        {"Transform", "", "Log", "", "MenuItemLogtrans", edits(logTransform)},
        {"Transform", "", "Subtract mean", "", "MenuItemSubtractmean", edits(subtractMean)},
        {"Transform", "", "Remove trend", "", "MenuItemRemovetrend", edits(removeTrend)},
        {"Transform", "", "Convert to ranks", "", "MenuItemRank", edits(convertToRanks)},
        {"Transform", "", "Row percentage", "", "MenuItemRowperc", edits(rowPercentage)},
        {"Transform", "", "Row normalize length", "", "MenuItemRownormalize", edits(normalizeRowLength)},
        {"Transform", "", "Box-Cox", "", "MenuItemBoxcox", opens<TboxcoxForm>},
        {"Transform", "", "Remove size from distances", "", "MenuItemRemSizeDist", opens<TremsizedistForm>},
        {"Transform", "Landmarks", "Procrustes (2D+3D)", "", "MenuItemProcrustes"},
        {"Transform", "Landmarks", "Bookstein fitting (2D)", "", "MenuItemBookstein", edits(booksteinFitting)},
        {"Transform", "Landmarks", "Transform (2D)", "", "MenuItemLMtrans"},
        {"Transform", "", "Regular interpolation", "", "MenuItemReginter", opens<TreginterpolForm>},
        {"Transform", "", "Evaluate expression", "", "MenuItemExpr", opens<TexpressionForm>},

        {"Plot", "", "Graph", "", "Graph"},
        {"Plot", "", "XY graph", "", "XYGraph"},
        {"Plot", "", "XY with error bars", "", "XYGraphError"},
        {"Plot", "", "Histogram", "", "Histogram"},
        {"Plot", "", "Barchart/Boxplot", "", "Boxplot"},
        {"Plot", "", "Pie chart", "", "MenuItemPiechart"},
        {"Plot", "", "Stacked chart", "", "Stackedchart"},
        {"Plot", "", "Percentiles", "", "Percentiles"},
        {"Plot", "", "Normal probability plot", "", "Normalprob"},
        {"Plot", "", "Ternary plot", "", "Ternary"},
        {"Plot", "", "Bubble plot", "", "Bubble"},
        {"Plot", "", "Matrix plot", "", "Matrixplot"},
        {"Plot", "", "Mosaic plot", "", "MenuItemMosaic"},
        {"Plot", "3D plots", "Scatter/bubble/line", "", "MenuItem3dPlot"},
        {"Plot", "3D plots", "Surface plot", "", "MenuItemSurface"},
        {"Plot", "3D plots", "Parametric surface", "", "MenuItemParamsurf"},
        {"Plot", "", "Graphics basket", "", "MenuItemBasket"},

        {"Univariate", "", "Summary statistics", "", "MenuUnisummary"},
        {"Univariate", "", "One-sample tests (t, Wilcoxon, single-case)", "", "MenuItemOnesample"},
        {"Univariate", "", "Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)", "", "MenuTwosample"},
        {"Univariate", "", "F and t tests from parameters", "", "MenuItem1"},
        {"Univariate", "", "Two-sample paired tests", "", "MenuTwosamplePaired"},
        {"Univariate", "ANOVA etc. (several samples)", "Several-sample tests (ANOVA, Kruskal-Wallis)", "", "MenuItemANOVAs"},
        {"Univariate", "ANOVA etc. (several samples)", "Several-sample repeated measures tests", "", "MenuItemRepmeas"},
        {"Univariate", "ANOVA etc. (several samples)", "Two-way ANOVA", "", "MenuItemTwoway"},
        {"Univariate", "ANOVA etc. (several samples)", "Two-way ANOVA without replication", "", "MenuItemTwowayNorep"},
        {"Univariate", "ANOVA etc. (several samples)", "Two-way repeated measures ANOVA", "", "twowayrepmeasMenuItem"},
        {"Univariate", "", "One-way ANCOVA", "", "MenuItemANCOVA"},
        {"Univariate", "", "Correlation", "", "MenuItemCorr"},
        {"Univariate", "", "Intraclass correlation", "", "MenuItemIntraclass"},
        {"Univariate", "", "Normality tests", "", "MenuItemNormality"},
        {"Univariate", "", "Contingency table (chi^2 etc.)", "", "MenuItemContingency"},
        {"Univariate", "", "Mantel-Cochran-Haenszel test", "", "MenuItemMantelCochran"},
        {"Univariate", "", "Risk/odds", "", "MenuItemRisk"},
        {"Univariate", "", "Single proportion test", "", "MenuItemProportion"},
        {"Univariate", "", "Multiple proportion CIs", "", "MenuItemMultipleProps"},
        {"Univariate", "", "Survival analysis", "", "MenuItemSurvival"},
        {"Univariate", "", "Combine errors", "", "MenuItemErrors"},

        {"Multivariate", "Ordination", "Principal components (PCA)", "", "MenuItemPCA"},
        {"Multivariate", "Ordination", "Principal coordinates (PCoA)", "", "MenuItemPCoA"},
        {"Multivariate", "Ordination", "Non-metric MDS", "", "MenuItemNMDS"},
        {"Multivariate", "Ordination", "Correspondence (CA)", "", "MenuItemCA"},
        {"Multivariate", "Ordination", "Detrended correspondence (DCA)", "", "MenuItemDetrend"},
        {"Multivariate", "Ordination", "Canonical correspondence (CCA)", "", "MenuItemCCA"},
        {"Multivariate", "Ordination", "Seriation", "", "MenuItemSeriation"},
        {"Multivariate", "Ordination", "Discriminant analysis (LDA)", "", "MenuItemDiscrim"},
        {"Multivariate", "Ordination", "Partial Least Squares (PLS)", "", "MenuItemPLS"},
        {"Multivariate", "Ordination", "Factor analysis (CABFAC)", "", "MenuItemCABFAC"},
        {"Multivariate", "Clustering", "Classical", "", "MenuItemClassicCluster"},
        {"Multivariate", "Clustering", "Neighbour  joining", "", "MenuItemNeighbourJoin"},
        {"Multivariate", "Clustering", "K-means", "", "MenuItemKmeans"},
        {"Multivariate", "Tests", "Multivariate normality", "", "MenuItemMultinorm"},
        {"Multivariate", "Tests", "Box's M for equal var-covar", "", "MenuItemBoxM"},
        {"Multivariate", "Tests", "MANOVA", "", "MenuItemMANOVA"},
        {"Multivariate", "Tests", "One-way ANOSIM", "", "MenuItemOneANOSIM"},
        {"Multivariate", "Tests", "One-way PERMANOVA", "", "MenuItemOnePermanova"},
        {"Multivariate", "Tests", "Two-way ANOSIM", "", "MenuItemTwoANOSIM"},
        {"Multivariate", "Tests", "Two-way ANOSIM without replication", "", "MenuItemtwowayANOSIMnorep"},
        {"Multivariate", "Tests", "Two-way PERMANOVA", "", "MenuItemTwoPermanova"},
        {"Multivariate", "Tests", "Mantel test", "", "MenuItemMantel"},
        {"Multivariate", "Tests", "SIMPER", "", "MenuItemSimper"},
        {"Multivariate", "Tests", "Paired Hotelling", "", "MenuPairhotel"},
        {"Multivariate", "Calibration", "Modern Analog Technique", "", "MenuItemMAT"},
        {"Multivariate", "Calibration", "Reconstruction from CABFAC", "", "MenuItemCabRecon"},
        {"Multivariate", "", "Similarity and distance indices", "", "MenuItemSimilarity"},
        {"Multivariate", "", "Genetic sequence stats", "", "MenuItemGenetic"},

        {"Model", "Linear", "Bivariate", "", "MenuItemBivar"},
        {"Model", "Linear", "Multivariate (1 independent, n dependent)", "", "MenuItemMultivarReg"},
        {"Model", "Linear", "Multiple (1 dependent, n independent)", "", "MenuItemMultiple"},
        {"Model", "Linear", "Multivariate multiple (m indep., n dep.)", "", "MenuItemMultimulti"},
        {"Model", "", "Generalized Linear Model", "", "MenuItemGLM"},
        {"Model", "", "Polynomial", "", "MenuItemPolynomial"},
        {"Model", "", "Nonlinear fit", "", "MenuItemNonlinear"},
        {"Model", "", "Sum-of-sinusoids", "", "MenuItemSinusoidal"},
        {"Model", "", "Smoothing spline", "", "MenuItemdeBoor"},
        {"Model", "", "LOESS smoothing", "", "MenuItemLOESS"},
        {"Model", "", "Abundance distribution", "", "MenuItemAbundance"},
        {"Model", "", "Species packing (Gaussian)", "", "MenuItemSpeciespack"},
        {"Model", "", "Mixture analysis", "", "MenuItemMixture"},
        {"Model", "", "Logarithmic spiral", "", "MenuItemSpiral"},

        {"Diversity", "", "Diversity indices", "", "MenuItemDivind"},
        {"Diversity", "", "Quadrat richness", "", "MenuItemQuadrat"},
        {"Diversity", "", "Beta diversity", "", "MenuItemBeta"},
        {"Diversity", "", "Taxonomic distinctness", "", "MenuItemDistinct"},
        {"Diversity", "", "Individual rarefaction", "", "MenuItemRarefactInd"},
        {"Diversity", "", "Sample rarefaction (Mao's tau)", "", "MenuItemMaotau"},
        {"Diversity", "", "SHE analysis", "", "MenuItemSHE"},
        {"Diversity", "", "Diversity permutation test", "", "MenuItemComparediv"},
        {"Diversity", "", "Diversity t test", "", "MenuItemDiversityT"},
        {"Diversity", "", "Diversity profiles", "", "MenuItemDivprofiles"},

        {"Timeseries", "Spectral analysis", "Simple periodogram", "", "MenuItemSimple"},
        {"Timeseries", "Spectral analysis", "REDFIT", "", "MenuItemRedfit"},
        {"Timeseries", "Spectral analysis", "Multitaper", "", "MenuItemMultitaper"},
        {"Timeseries", "Spectral analysis", "Walsh transform", "", "MenuItemWalsh"},
        {"Timeseries", "Spectral analysis", "Short-time Fourier", "", "MenuItemSTFT"},
        {"Timeseries", "Spectral analysis", "Wavelet transform", "", "MenuItemWavelets"},
        {"Timeseries", "Spectral analysis", "Wavelets for unequal spacing", "", "MenuItemWaveletUnequal"},
        {"Timeseries", "Spectral analysis", "Point events spectrum", "", "MenuItemPointSpectrum"},
        {"Timeseries", "Correlation", "Autocorrelation", "", "MenuItemAutocorr"},
        {"Timeseries", "Correlation", "Autoassociation", "", "MenuItemAutoassoc"},
        {"Timeseries", "Correlation", "Cross correlation", "", "MenuItemCrosscorr"},
        {"Timeseries", "Correlation", "Mantel correlogram", "", "MenuItemMantelcorr"},
        {"Timeseries", "", "Runs test", "", "MenuItemRuns"},
        {"Timeseries", "", "Mann-Kendall trend test", "", "MenuItemMannKendall"},
        {"Timeseries", "", "Point events", "", "MenuItemPointevents"},
        {"Timeseries", "", "Markov chain", "", "MenuItemMarkov"},
        {"Timeseries", "", "ARMA", "", "MenuItemARMA"},
        {"Timeseries", "", "Simple smoothers", "", "MenuItemSmooth"},
        {"Timeseries", "", "FIR filter", "", "MenuItemFilter"},
        {"Timeseries", "", "Insolation", "", "MenuItemInsolation"},
        {"Timeseries", "", "Date/time conversion", "", "MenuItemTimetrans"},

        {"Geometry", "Directional analysis", "Circular, one sample", "", "MenuItemCircOne"},
        {"Geometry", "Directional analysis", "Circular, two samples", "", "MenuItemCircTwo"},
        {"Geometry", "Directional analysis", "Circular correlation", "", "MenuItemCircCorr"},
        {"Geometry", "Directional analysis", "Spherical, one sample", "", "MenuItemSpherical"},
        {"Geometry", "Point pattern analysis (2D)", "Nearest neighbours", "", "MenuItemNeighbour"},
        {"Geometry", "Point pattern analysis (2D)", "Ripley's K", "", "MenuItemRipley"},
        {"Geometry", "Point pattern analysis (2D)", "Correlation length analysis", "", "MenuItemCorrlength"},
        {"Geometry", "Point pattern analysis (2D)", "Minimal Spanning Tree", "", "MenuItemMST"},
        {"Geometry", "Point pattern analysis (2D)", "Kernel density", "", "MenuItemKerneldens"},
        {"Geometry", "Point pattern analysis (2D)", "Point alignments", "", "MenuItemPointalign"},
        {"Geometry", "Point pattern analysis (2D)", "Quadrat counts", "", "MenuItemQuadratcounts"},
        {"Geometry", "Points with z values (2D+z)", "Spatial autocorrelation", "", "MenuItemSpatautocorr"},
        {"Geometry", "Points with z values (2D+z)", "Gridding", "", "MenuItemGridding"},
        {"Geometry", "Landmarks (2D)", "PCA (relative warps)", "", "MenuItemLm2dPCA"},
        {"Geometry", "Landmarks (2D)", "Thin-plate splines", "", "MenuItemLm2dTPS"},
        {"Geometry", "Landmarks (2D)", "Linear regression, 1 indep.", "", "MenuItemLm2dLinreg"},
        {"Geometry", "Landmarks (3D)", "PCA (relative warps)", "", "MenuItemLandPCA3D"},
        {"Geometry", "Landmarks (3D)", "Linear regression, 1 indep.", "", "MenuItemLandlinreg3D"},
        {"Geometry", "Elliptic Fourier (2D outlines)", "EFA coefficients", "", "MenuItemEFA2"},
        {"Geometry", "Elliptic Fourier (2D outlines)", "EFA PCA", "", "MenuItemEFAPCA"},
        {"Geometry", "Elliptic Fourier (2D outlines)", "EFA linear regression, 1 indep.", "", "MenuItemEFAlinmod"},
        {"Geometry", "Elliptic Fourier (2D outlines)", "EFA Common Allom. Component", "", "MenuItemCAC"},
        {"Geometry", "Hangle Fourier (2D outlines)", "Hangle coefficients", "", "MenuItemHangle2"},
        {"Geometry", "", "Map coordinate transformation", "", "MenuItemCoordtrans"},
        {"Geometry", "", "Google Maps", "", "MenuItemGoogleMaps"},

        {"Stratigraphy", "", "Unitary Associations", "", "MenuItemUA"},
        {"Stratigraphy", "", "Ranking-Scaling", "", "MenuItemRASC"},
        {"Stratigraphy", "", "Constrained optimization", "", "MenuItemCONOP"},
        {"Stratigraphy", "", "Range confidence interval", "", "MenuItemRangeConf"},
        {"Stratigraphy", "", "Distrib. free range conf. interval", "", "MenuItemRangeFree"},
        {"Stratigraphy", "", "Stratigraphic chart", "", "MenuItemStratchart"},

        {"Script", "", "Open scripting", "", "MenuItemScript2"},

        {"Help", "", "Open Help", "", "MenuItemHelp2", openHelp},
    };
}
// clang-format on

QList<MenuCommand> menuCommands(const WindowCommands &analyses) {
    QList<MenuCommand> commands = menuTable();
    for (MenuCommand &command : commands)
        for (const WindowCommand &analysis : analyses)
            if (analysis.name == command.name) command.action = analysis.open;
    return commands;
}
