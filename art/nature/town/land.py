"""The ground of the hometown."""
import land


def lay(pieces, grid, read, theme, dice):
    land.slabs(pieces, theme, dice)
    land.wharves(pieces, dice)
