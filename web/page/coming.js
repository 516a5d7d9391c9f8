// Content that comes while one plays. Below the folder each file is empty until it is there.
import { getPiece } from "./load.js";

// The answer brings one of them by itself, before its pack: somebody sees that it is missing.
export function awaitContent(game, folder, sizes) {
    const { FS } = game;
    FS.mkdir(folder);
    for (const path of Object.keys(sizes)) {
        const file = `${folder}/${path}`;
        FS.mkdirTree(file.slice(0, file.lastIndexOf("/")));
        FS.create(file);
    }
    return async (path) => {
        const piece = { address: `coming/${path}`, size: sizes[path] };
        const bytes = await getPiece(piece).catch(console.warn); // gone: the next visit has the newest
        if (!bytes)
            return;
        FS.writeFile(`${folder}/${path}`, bytes);
        game._Arrive();
    };
}
