import { DoodleIcon, type DoodleKind, doodleKinds } from "./doodle-icon.tsx";

export default doodleKinds.map((kind: DoodleKind) => ({
  name: kind,
  render: () => <DoodleIcon kind={kind} />,
}));
