// Content that arrives during play. Every file in the folder is empty until it has arrived.
import { getPiece } from "./load.js";

// Creates the folder, and returns a function that downloads a single file ahead of its pack when the player
// can see that it is missing.
export function prepareDownloads(game, folder, sizes) {
    const { FS } = game;
    FS.mkdir(folder);
    for (const path of Object.keys(sizes)) {
        const file = `${folder}/${path}`;
        FS.mkdirTree(file.slice(0, file.lastIndexOf("/")));
        FS.create(file);
    }
    return async (path) => {
        const piece = { address: `coming/${path}`, size: sizes[path] };
        const bytes = await getPiece(piece).catch(console.warn); // it no longer exists: the next visit gets the new version
        if (!bytes)
            return;
        FS.writeFile(`${folder}/${path}`, bytes);
        game._Arrive();
    };
}
