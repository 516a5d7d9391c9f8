"""Stories of bad days: networks that fall silent or break off, browsers that refuse or end, a second window."""
import tempfile, time

from browser import Browser
from player import Player


def plays_on_in_a_tunnel(player):
    """The map's pictures haven't come yet, and neither has the town. The network is silent, but doesn't break off."""
    picture = "coming/pictures/isle_2.png"
    with player.site.known_as("tunnel"):
        player.site.held = {"later.obb"}
        tab = player.come_to_his_island(draws=True)
        player.site.asked.clear()
        player.site.is_silent = True
        player.opens(tab, "World Map", "MapLevelPanel")
        player.look(tab, "map-in-a-tunnel", has_gaps=True)
        assert picture not in player.site.asked, "the map's pictures were there before"
        tab.value("tidewood._PressBack()")
        tab.wait("MapLevelPanel end out")
        for place in ("the menu", "Hometown"):
            player.touch(tab, place)
        player.look(tab, "no-way-to-town-in-a-tunnel")
        assert not tab.has_said("CrossPanel show in"), "he is led to a town that isn't there"

        player.site.is_silent = False
        player.opens(tab, "World Map", "MapLevelPanel")
        tab.wait(lambda: tab.value(f"tidewood.FS.stat('/{picture}').size > 0"))
        player.look(tab, "map-behind-the-tunnel")
        faults = [line for line in tab.lines if "there is no" in line or "is no picture" in line or "is broken" in line]
        assert not faults, f"what came late isn't shown: {faults}"
        tab.close()


def reads_that_nothing_comes(player):
    """While it loads. What has come before needn't come again."""
    with player.site.known_as("lift"):
        player.site.held = {"first.obb"}
        player.site.come.clear()
        tab = player.open()
        tab.wait(lambda: tab.value("document.querySelector('progress')?.value > 0.5"))
        player.site.is_silent = True
        player.reads(tab, "Are you online?")
        player.site.held, player.site.is_silent = {"soon.obb"}, False
        tab.wait("#GuideStep Start:10000")
        assert tab.value("document.querySelector('#notice').hidden"), "he still reads that nothing comes"
        pieces = [piece for piece in player.site.come if piece != player.site.name_of(piece)]
        twice = {piece for piece in pieces if pieces.count(piece) > 1}
        assert not twice, f"{twice} came again"
        tab.close()


def loses_his_network_now_and_then(player):
    """While the game is loading, and again while the rest comes. He touches nothing but the game."""
    with player.site.known_as("train"):
        player.site.held = {"first.obb"}
        tab = player.open()
        for missing in ("first.obb", "soon.obb"):
            tab.wait(lambda: missing in player.site.asked)
            player.site.is_cut = True
            time.sleep(1)
            player.site.asked.clear()
            player.site.held, player.site.is_cut = {"soon.obb"} - {missing}, False
        tab.wait(lambda: "tunes.obb" in player.site.asked, lambda: player.touch(tab, "Let's go!"))
        tab.close()


def updates_after_he_has_left_while_it_loaded(player):
    """His browser still has the old page, and the server no longer what belongs to it."""
    with player.site.known_as("impatient"):
        player.site.held = {"first.obb"}
        player.site.asked.clear()
        tab = player.open()
        tab.wait(lambda: "first.obb" in player.site.asked)
        tab.close()
        player.site.publish("Second", changes_parts=True)
        player.site.held = set()
        tab = player.open()
        tab.wait("New Install:True")
        assert tab.value("document.title") == "Second", "it is still the old version"
        tab.close()


def has_a_browser_that_keeps_nothing(player):
    """It refuses every store, by its settings."""
    with tempfile.TemporaryDirectory(ignore_cleanup_errors=True) as profile:
        browser = Browser(profile, keeps_data=False)
        tab = Player(browser, player.site, player.desktop, None).open()
        player.reads(tab, "doesn't keep your progress")
        tab.wait("#GuideStep Finish:10000", lambda: player.touch(tab, "Let's go!"))
        browser.end()


def runs_out_of_power(player):
    """A second after a visit that has ended well."""
    with tempfile.TemporaryDirectory(ignore_cleanup_errors=True) as profile:
        browser = Browser(profile)
        tab = Player(browser, player.site, player.desktop, None).open()
        tab.wait("#GuideStep Finish:10000", lambda: player.touch(tab, "Let's go!"))
        tab.close()
        time.sleep(1)
        browser.kill()
        browser = Browser(profile)
        tab = Player(browser, player.site, player.desktop, None).open()
        tab.wait("#GuideStep Start:10001")
        assert not tab.has_said("#GuideStep Start:10000"), "an earlier visit is lost"
        browser.end()


def loses_his_graphics_card(player):
    """For a moment, as when a phone needs it for something else."""
    tab = player.come_to_his_island()
    tab.lines.clear()
    tab.value("""{
        const card = document.querySelector("canvas").getContext("webgl2").getExtension("WEBGL_lose_context");
        card.loseContext();
        setTimeout(() => card.restoreContext(), 500);
    }""")
    tab.wait("New Install:False")
    tab.close()


def closes_his_laptop_for_a_night(player):
    """With the game in front: the browser doesn't hide it."""
    tab = player.come_to_his_island()
    tab.value("away = 10 * 3600")
    tab.wait("OfflinePanel end in")
    tab.close()


def spreads_two_fingers_while_it_loads(player):
    with player.site.known_as("curious"):
        player.site.held = {"first.obb"}
        tab = player.open()
        tab.wait(lambda: "first.obb" in player.site.asked)
        tab.spread_fingers(180, 320)
        size = tab.value("visualViewport.scale")
        assert size == 1, f"the page stays {size} times too large"
        tab.close()


def comes_back_after_a_short_visit(player):
    """First without a network, then after an update: he has never had more than what the game begins with."""
    with player.site.known_as("busy"):
        player.site.held = {"soon.obb", "later.obb", "tunes.obb"}
        tab = player.open()
        tab.wait("#GuideStep Finish:10000", lambda: player.touch(tab, "Let's go!"))
        tab.wait(lambda: tab.value("Boolean(navigator.serviceWorker.controller)"))
        tab.close()

        player.site.is_cut = True
        tab = player.open()
        tab.wait("New Install:False")
        tab.close()

        player.site.is_cut = False
        player.site.publish("Third", changes_parts=True)
        player.site.held = set()
        player.gets_version("Third")


def keeps_all_or_nothing(player):
    """What he pays and what he gets lie in two files. The browser's store takes one more entry, and is full."""
    tab = player.open()
    tab.wait("#GuideStep Start:10001")
    tab.value("""localStorage.clear();
        const take = Storage.prototype.setItem, taken = [];
        Storage.prototype.setItem = function (...entry) {
            if (taken.push(entry) > 1)
                throw new DOMException("full", "QuotaExceededError");
            take.apply(this, entry);
        };""")
    for _ in range(2):
        tab.hide().close()
        tab.show()
    player.reads(tab, "doesn't keep your progress")
    tab.close()
    tab = player.open()
    tab.wait("OnAllExecuteNodeEnd")
    assert not tab.has_said("InitWithEmptyData"), "a part of his progress is lost"
    tab.close()


def plays_in_one_window_only(player):
    """The first one keeps all and gives way when he wants to play in the second, and goes on once that is closed."""
    first = player.open()
    first.wait("#GuideStep Start:10001")
    first.value("localStorage.clear()")
    second = player.open()
    player.reads(second, "another window")
    second.value("document.querySelector('#notice b').click()")
    second.wait("New Install:False")  # what the first has kept at last
    player.reads(first, "another window")
    second.close()
    first.wait("New Install:False")
    first.close()
