/** What sets the faces of a family apart */
export interface FaceLook {
  readonly weight: number;
  readonly italic: boolean;
}

/** The files of the face that the page would choose for this style. */
export function nearestFace<Face extends FaceLook>(
  faces: readonly Face[],
  weight: number,
  italic: boolean,
): Face[] {
  const slanted = faces.filter((face) => face.italic === italic);
  const styled = slanted.length ? slanted : faces;
  const found = nearestWeight([...new Set(styled.map((face) => face.weight))], weight);
  return styled.filter((face) => face.weight === found);
}

/** Regular weights give way to each other first, light ones to lighter and bold ones to bolder. */
function nearestWeight(weights: readonly number[], wanted: number): number | undefined {
  const rank = (weight: number): number => {
    const distance = Math.abs(weight - wanted);
    const regular = wanted >= 400 && wanted <= 500;
    if (regular && weight >= wanted) return weight <= 500 ? distance : distance + 2000;
    const preferred = regular || wanted < 400 ? weight <= wanted : weight >= wanted;
    return distance + (preferred ? (regular ? 1000 : 0) : 2000);
  };
  return [...weights].sort((a, b) => rank(a) - rank(b))[0];
}
