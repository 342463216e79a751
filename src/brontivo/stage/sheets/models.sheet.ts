import type { Sample } from "../../../../tests/sheet/sample.ts";
import { starterModels } from "../../model/catalogs/models.ts";
import { modelMeshes } from "../../model/models/part-geometry.ts";
import { newSceneObject } from "../../model/records/index.ts";
import { onTable } from "./on-table.ts";

/** Every model as a stranger meets it: he has to name it at once. */
const samples: Sample[] = starterModels.map((model) =>
  onTable(
    `${model.name} (${model.category})`,
    newSceneObject(model.name, model.assetID, model.category),
    () => modelMeshes(model, () => "").values(),
  ),
);

export default samples;
