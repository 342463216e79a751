import type { Submenu } from "../command.ts";
import { artboardMenu } from "./artboard.ts";
import { editMenu } from "./edit.ts";
import { fileMenu } from "./file.ts";
import { helpMenu } from "./help.ts";
import { imageMenu } from "./image.ts";
import { layerMenu } from "./layer.ts";
import { objectMenu } from "./object.ts";
import { selectMenu } from "./select.ts";
import { typeMenu } from "./type.ts";
import { viewMenu } from "./view.ts";

/** From left to right. */
export const editorMenus: readonly Submenu[] = [
  fileMenu,
  editMenu,
  layerMenu,
  selectMenu,
  objectMenu,
  imageMenu,
  artboardMenu,
  viewMenu,
  typeMenu,
  helpMenu,
];
