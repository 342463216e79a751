import { encodedPath } from "./media-files.ts";

/** Where the page's own server hands out the pictures of the scene library */
export const sceneFileRoute = "/brontivo-file/";

/** The address of a picture by its path within the library, such as "Frames/1.png" */
export const libraryFileURL = (path: string): string => sceneFileRoute + encodedPath(path);

/** What the library takes in and hands out, lower case, without the point */
export const libraryPictureEndings: readonly string[] = ["png", "jpg", "jpeg", "webp", "gif"];
