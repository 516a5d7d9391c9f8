"""Stories in which something goes wrong: networks that stall or break off, browsers that refuse or crash, a second window."""
import os, random, time

from player import PLACES

DISK = 3  # seconds that a busy disk may take; what isn't urgent is written up to a minute later


def plays_on_in_a_tunnel(player):
    """The map's pictures and the town haven't arrived yet, and the network stalls without breaking off."""
    picture = "coming/pictures/isle_2.png"
    with player.visits_as("tunnel", {"later.obb"}, switches="?--skip-tutorial", draws=True) as tab:
        player.closes_greetings(tab)
        player.site.is_stalled = True
        player.opens(tab, "World Map", "MapLevelPanel")
        player.look(tab, "map-in-a-tunnel", has_gaps=True)
        assert picture not in player.site.requested, "the map's pictures were downloaded too early for this test"
        tab.value("tidewood._PressBack()")
        tab.wait("MapLevelPanel end out")
        for place in ("the menu", "Hometown"):
            player.touch(tab, place)
        player.look(tab, "no-way-to-town-in-a-tunnel")
        assert not tab.has_logged("CrossPanel show in"), "the game opens the town before its files have arrived"

        player.site.is_stalled = False
        player.opens(tab, "World Map", "MapLevelPanel")
        tab.wait(lambda: tab.value(f"tidewood.FS.stat('/{picture}').size > 0"))
        player.look(tab, "map-behind-the-tunnel")
        faults = [line for line in tab.lines if "there is no" in line or "is no picture" in line or "is broken" in line]
        assert not faults, f"late files aren't used: {faults}"


def is_told_that_the_network_is_down(player):
    """The network stalls before the logo is shown, and again after it. What has arrived isn't downloaded again."""
    with player.visits_as("lift", {"first.obb", "place.obb"}) as tab:
        for missing, is_waiting in (
            ("first.obb", "document.querySelector('progress')?.value > 0.5"),
            ("place.obb", "performance.getEntriesByName('first picture').length > 0"),
        ):
            tab.wait(lambda: tab.value(is_waiting))
            player.site.is_stalled = True
            player.reads(tab, "Are you online?")
            player.site.held.remove(missing)
            player.site.is_stalled = False
            tab.wait(lambda: tab.value("document.querySelector('#notice').hidden"))
        tab.wait("#GuideStep Start:10000")
        pieces = [piece for piece in player.site.delivered if piece != player.site.name_of(piece)]
        twice = {piece for piece in pieces if pieces.count(piece) > 1}
        assert not twice, f"downloaded twice: {twice}"


def loses_the_network_now_and_then(player):
    """The network breaks off while the page loads, while the game loads, and while the rest loads. The player touches
    nothing but the game."""
    parts = ("page.css", "first.obb", "soon.obb")
    with player.visits_as("train", parts) as tab:
        for missing in parts:
            tab.wait(lambda: missing in player.site.requested)
            player.site.is_cut = True
            time.sleep(1)
            player.site.requested.clear()
            player.site.held, player.site.is_cut = player.site.held - {missing}, False
        tab.wait(lambda: "tunes.obb" in player.site.requested, lambda: player.touch(tab, "Let's go!"))


def updates_after_leaving_while_loading(player):
    """The browser still has the old page, and the server no longer has the files for it."""
    with player.visits_as("impatient", {"first.obb"}) as tab:
        tab.wait(lambda: "first.obb" in player.site.requested)
        player.site.publish("Second", changes_parts=True)  # before the rest arrives, because the browser would cache it
    with player.visits_as("impatient") as tab:
        tab.wait("New Install:True")
        assert tab.value("document.title") == "Second", "the old version is still running"


def visits_during_an_upload(player):
    """A half file that was cached is complete on the next visit. A version isn't used while a part of it is missing."""
    with player.site.known_as("early"):
        with player.site.delivers_half("soon.obb"):
            tab = player.open()
            player.takes_the_first_step(tab)
            tab.wait("isn't whole")
            tab.close()
        tab = player.open()
        tab.wait(lambda: tab.value("window.tidewood?.FS.analyzePath('/soon.obb').exists"))
        tab.close()

        player.site.publish("Fourth", changes_parts=True)
        for file in ("notice.js", "place.obb"):
            with player.site.delivers_half(file):
                tab = player.open()
                tab.wait("New Install:False")
                tab.wait(lambda: file in player.site.requested)
                tab.wait(lambda: not player.has_version(tab, "installing"))
                assert not player.has_version(tab, "waiting"), f"a version with half of {file} was accepted"
                tab.close()
        player.gets_version("Fourth")


def has_a_browser_without_storage(player):
    """Its settings forbid all storage."""
    with player.uses_another_phone(keeps_data=False) as owner:
        tab = owner.open()
        owner.reads(tab, "can't save your progress")
        owner.takes_the_first_step(tab)


def runs_out_of_power(player):
    """The power fails right after a visit that has ended properly."""
    with player.uses_another_phone() as owner:
        tab = owner.open()
        owner.takes_the_first_step(tab)
        tab.close()
        time.sleep(DISK)
        owner.browser.crash()
        tab = owner.open()
        tab.wait("#GuideStep Start:10001")
        assert not tab.has_logged("#GuideStep Start:10000"), "the progress of an earlier visit is lost"


def runs_out_of_power_while_playing(player):
    """The power fails at any moment, also while something is being saved. TIDEWOOD_KILLS=20 tries more moments."""
    chance, saved = random.Random(7), 0
    with player.uses_another_phone() as owner:
        for _ in range(int(os.environ.get("TIDEWOOD_KILLS", 1))):
            tab = owner.opens_an_island()
            assert not (saved and tab.has_logged("New Install:True")), "the progress of an earlier visit is lost"
            begin = time.time()
            end = begin + chance.uniform(1, 45)
            while time.time() < end:
                owner.touch(tab, "a few steps")
            end = time.time()
            owner.browser.crash()
            before, saved = saved, max(moment for moment, _ in owner.kept_files().values()) / 1000
            lost = end - max(saved, begin)
            print(f"  killed after {end - begin:.0f} s: {lost:.1f} s are lost", flush=True)
            assert saved >= before and lost < 45, f"{lost:.0f} s are lost instead of half a minute at most"


def runs_out_of_power_after_paying(player):
    """The power fails after the game has told the store that the player has received the gems."""
    with player.uses_another_phone() as owner:
        owner.plays_on_the_desktop("map 2; unlock all")
        tab = owner.opens_an_island()
        tab.wait("ShopPanel end in", lambda: owner.touch(tab, "the shop"))
        owner.touch(tab, "Offers")
        tab.wait("StorePanel end in", lambda: owner.touch(tab, "some gems"))
        tab.touch(*PLACES["Buy"])
        tab.wait("ShopRewardPanel show in")
        assert tab.value("localStorage['tidewood saves'].includes('PelIap_')"), "the purchase wasn't saved immediately"
        time.sleep(DISK)
        owner.browser.crash()
        _, settings = owner.kept_files()["settings.json"]
        assert "PelIap_" in settings, "a paid purchase is lost"


def loses_the_database(player):
    """Phones close the database of pages that were in the background. Everything after that must still be saved."""
    tab = player.opens_an_island()
    tab.ask("Storage.clearDataForOrigin", origin=player.site.address[:-1], storageTypes="indexeddb")
    tab.value("localStorage.clear()")
    tab.hide().close()
    assert tab.value("localStorage.length") > 0, "nothing was saved"
    tab.close()


def loses_the_graphics_card(player):
    """For a moment, as when a phone needs it for something else."""
    tab = player.opens_an_island()
    tab.lines.clear()
    tab.value(
        """{
        const card = document.querySelector("canvas").getContext("webgl2").getExtension("WEBGL_lose_context");
        card.loseContext();
        setTimeout(() => card.restoreContext(), 500);
    }"""
    )
    tab.wait("New Install:False")
    tab.close()


def closes_the_laptop_for_a_night(player):
    """The game is in front, so the browser doesn't hide it."""
    tab = player.opens_an_island()
    tab.value("away = 10 * 3600")
    tab.wait("OfflinePanel end in")
    tab.close()


def spreads_two_fingers_while_loading(player):
    with player.visits_as("curious", {"first.obb"}) as tab:
        tab.wait(lambda: "first.obb" in player.site.requested)
        tab.spread_fingers(180, 320)
        size = tab.value("visualViewport.scale")
        assert size == 1, f"the page stays enlarged by a factor of {size}"


def comes_back_after_a_short_visit(player):
    """First without a network, then after an update. The browser never had more than the first packs."""
    with player.visits_as("busy", {"soon.obb", "later.obb", "tunes.obb"}) as tab:
        player.takes_the_first_step(tab)
        tab.wait(lambda: tab.value("Boolean(navigator.serviceWorker.controller)"))
    player.site.is_cut = True
    with player.visits_as("busy") as tab:
        tab.wait("New Install:False")
    player.site.publish("Third", changes_parts=True)
    with player.site.known_as("busy"):
        player.gets_version("Third")


def saves_all_or_nothing(player):
    """The payment and the purchase are in two files. The browser's storage accepts one more entry, then it is full."""
    tab = player.open()
    player.reaches_the_second_step(tab)
    tab.value(
        """localStorage.clear();
        const take = Storage.prototype.setItem, taken = [];
        Storage.prototype.setItem = function (...entry) {
            if (taken.push(entry) > 1)
                throw new DOMException("full", "QuotaExceededError");
            take.apply(this, entry);
        };"""
    )
    for _ in range(2):
        tab.hide().close()
        tab.show()
    player.reads(tab, "can't save your progress")
    tab.close()
    tab = player.open()
    tab.wait("OnAllExecuteNodeEnd")
    assert not tab.has_logged("InitWithEmptyData"), "a part of the progress is lost"
    tab.close()


def plays_in_one_window_only(player):
    """The first window saves everything and gives way when the player wants to play in the second one, and continues
    once that is closed. A newer version that has arrived in the meantime waits until then."""
    first = player.open()
    player.reaches_the_second_step(first)
    first.value("localStorage.clear()")
    second = player.open()
    player.reads(second, "another window")
    first.show()
    first.lines.clear()
    first.value("location.reload()")  # as after opening a file: the game continues in this window
    first.wait("New Install:False")
    player.reads(second, "another window")
    first.wait(lambda: first.value("Boolean(navigator.serviceWorker.controller)"))
    player.site.publish("Newer")
    first.value("navigator.serviceWorker.ready.then(async (worker) => { await worker.update(); })")
    first.wait(lambda: player.has_version(first, "waiting"))
    second.show()
    second.value("document.querySelector('#notice b').click()")
    second.wait("New Install:False")  # the last save of the first window
    player.reads(first, "another window")
    first.lines.clear()
    second.close()
    first.wait("New Install:False")
    assert first.value("document.title") == "Newer", "the old version is still running"
    first.close()
