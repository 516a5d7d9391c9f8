// The game writes its files into memory. This keeps them in the browser's own store, where they stay from the moment they are
// written there, even when the page is closed in the next one. All files are one entry, so a full store takes all or none:
// never what was paid without what was bought.
const ENTRY = "tidewood saves"; // { path: [milliseconds, text] }
const OLD = "tidewood/"; // before, each file had an entry of its own

const toText = (bytes) => {
    let text = "";
    for (let i = 0; i < bytes.length; i += 8192) // more at a time is too much for a call
        text += String.fromCharCode.apply(null, bytes.subarray(i, i + 8192));
    return text;
};
const toBytes = (text) => Uint8Array.from(text, (letter) => letter.charCodeAt(0));

function* filesBelow(fs, folder) {
    for (const name of fs.readdir(folder)) {
        const path = `${folder}/${name}`;
        if (name === "." || name === "..")
            continue;
        if (fs.isDir(fs.stat(path).mode))
            yield* filesBelow(fs, path);
        else
            yield path;
    }
}

const oldKeys = () => Object.keys(localStorage).filter((name) => name.startsWith(OLD));

function keptFiles() {
    const entry = localStorage.getItem(ENTRY);
    return entry ? JSON.parse(entry) : Object.fromEntries(oldKeys().map((key) => {
        const text = localStorage.getItem(key), begin = text.indexOf("\n") + 1;
        return [key.slice(OLD.length), [parseInt(text), text.slice(begin)]];
    }));
}

// Has he played before, and on an island that new players don't know yet?
export function progress() {
    try {
        const files = keptFiles(), [, settings] = files["settings.json"] ?? [0, ""];
        return { isThere: Object.keys(files).length > 0, isFarAway: /"last_map": *"DemoWorld_\d/.test(settings) };
    } catch { // there is no store
        return { isThere: false, isFarAway: false };
    }
}

// Puts the kept files into the folder. The answer is a function that keeps all that has changed since, at once. It throws when
// the browser doesn't, and says no when another window has kept something meanwhile: that one's player has gone on there.
export function openSaves(fs, folder) {
    const store = localStorage;
    const stateOf = (path) => { const { ino, mtime, size } = fs.stat(path); return `${ino} ${mtime.getTime()} ${size}`; };
    let known = new Map(); // path → its state when it was last read, and what is kept of it
    let written = store.getItem(ENTRY), isKept = true;

    for (const [name, file] of Object.entries(keptFiles())) {
        const path = `${folder}/${name}`, [time, text] = file;
        fs.mkdirTree(path.slice(0, path.lastIndexOf("/")));
        fs.writeFile(path, toBytes(text));
        fs.utime(path, time, time);
        known.set(path, { state: stateOf(path), file });
    }
    return () => {
        const now = new Map();
        for (const path of filesBelow(fs, folder)) {
            const state = stateOf(path), last = known.get(path), isSame = last?.state === state;
            now.set(path, isSame ? last : { state, file: [fs.stat(path).mtime.getTime(), toText(fs.readFile(path))] });
            isKept &&= isSame;
        }
        isKept &&= now.size === known.size;
        known = now;
        if (isKept)
            return true;
        const there = store.getItem(ENTRY);
        if (there !== null && there !== written)
            return false;
        const text = JSON.stringify(Object.fromEntries([...now].map(([path, { file }]) => [path.slice(folder.length + 1), file])));
        store.setItem(ENTRY, text);
        written = text;
        isKept = true;
        oldKeys().forEach((key) => store.removeItem(key));
        return true;
    };
}
