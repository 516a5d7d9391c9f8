"""Parts that goods of several lines have in common."""
import math

from shapes import ball, box, crag, fine, hull, on_surface, paint, turned


def lying(name, rings, radius, length, sides=8, at=(0, 0, 0), squash=1.0, **more):
    """A round bar along y; `rings` colours its ends from the rim inwards: (share of the radius, colour)."""
    skin = rings[0][1]
    end = [(radius * share, colour) for share, colour in rings[1:]]
    profile = [(0, 0, end[-1][1])]
    for index in range(len(end) - 1, -1, -1):
        profile.append((end[index][0], 0, end[index][1]))
    profile += [(radius, 0, skin), (radius, length, skin)]
    profile += [(r, length, skin if i == 0 else end[i - 1][1]) for i, (r, _) in enumerate(end)]
    profile.append((0, length, end[-1][1]))
    return turned(
        name, profile, (at[0], at[1] + length / 2, at[2] + radius * squash), (90, 0, 0), sides, squash=squash, **more
    )


def ore(
    rock,
    top,
    lumps,
    seed,
    shine="metal",
    wide=0.115,
    is_round=False,
    spots=((0.08, 0.0), (-0.09, 0.02), (0.01, 0.13), (0.0, -0.09), (0.16, -0.05), (-0.155, -0.05), (0.1, 0.1)),
):
    """Chunks of rock with lumps of ore in their surface."""
    rocks = [
        crag("Rock", 0.17, 0.33, rock, top, seed, (-0.035, 0.05, 0)),
        crag("Rock", 0.13, 0.21, rock, top, seed + 1, (0.1, -0.07, 0), sides=5),
        crag("Rock", 0.105, 0.14, rock, top, seed + 2, (-0.1, -0.12, 0), sides=5),
    ]
    for i, (place, normal) in enumerate(on_surface(rocks, spots if fine() else spots[:5])):
        colour, k = lumps[i % len(lumps)], wide * (1, 0.82, 1.05, 0.75)[i % 4]
        if is_round:
            ball("Lump", k / 2, colour, place - normal * k * 0.2, finish=shine, subdivisions=1)
        else:
            turn = [math.degrees(a) for a in normal.to_track_quat("Z", "Y").to_euler()]
            corners = [
                (k * 0.5 * r * math.cos(a), k * 0.5 * r * math.sin(a), z * k)
                for r, a, z in [(1, j * 1.2566 + i, -0.1) for j in range(5)]
                + [(0.62, j * 2.0944 + i * 2, 0.34 + 0.05 * j) for j in range(3)]
            ]
            hull("Lump", corners, colour, place - normal * k * 0.16, turn, bevel=0.009, finish=shine)


def bar(colour, top, size, at, turn=0.0):
    made = box("Bar", size, colour, at, (0, 0, turn), taper=(0.7, 0.88), bevel=0.014, finish="shine")
    if not fine():
        paint(made, top, lambda c, n: n.z > 0.9)
