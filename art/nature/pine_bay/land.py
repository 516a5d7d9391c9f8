"""The ground of Pine Bay."""
import land


def lay(pieces, grid, read, theme, dice):
    land.slabs(pieces, theme, dice)
    land.wharves(pieces, dice)
    land.dashes(pieces)
