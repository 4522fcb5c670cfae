// A graph that gets scroll bars when its minimum size, which the window sets, exceeds the room there is.
#pragma once

class GraphView;

// Called as scrolled(addGraph()); gives the same graph.
GraphView *scrolled(GraphView *graph);
