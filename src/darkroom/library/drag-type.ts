/** Ids of photos, joined by commas */
export const photosDragType = "text/x-vemble-photos";
