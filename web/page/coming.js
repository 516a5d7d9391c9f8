// Content that comes while one plays. Should the game need a piece of it sooner, it waits for this one file: so nobody sees
// a gap, however slow the network is.
const ADDRESS = "coming/";

function fetchNow(path) {
    const request = new XMLHttpRequest();
    request.open("GET", ADDRESS + path, false);
    request.overrideMimeType("text/plain; charset=x-user-defined"); // bytes, though nothing but texts may come at once
    request.send();
    if (request.status !== 200)
        throw new Error(`${path}: ${request.status}`);
    return Uint8Array.from(request.responseText, (letter) => letter.charCodeAt(0));
}

// Files below the folder whose bytes come when they are read first; `known` holds those that are there already.
export function awaitContent(fs, folder, sizes, known) {
    fs.mkdir(folder);
    for (const [path, size] of Object.entries(sizes)) {
        const file = `${folder}/${path}`;
        fs.mkdirTree(file.slice(0, file.lastIndexOf("/")));
        const node = fs.create(file);
        Object.defineProperty(node, "contents", { get() {
            try {
                return known[path] ??= fetchNow(path);
            } catch (error) { // there is no network: the next reader tries again
                console.warn(error);
                return new Uint8Array(size);
            }
        } });
        node.usedBytes = size;
    }
}
