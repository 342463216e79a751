/** A number that an effect or transition takes, and the control that sets it. */
export interface EffectParam {
  readonly k: string;
  readonly label: string;
  readonly min: number;
  readonly max: number;
  readonly def: number;
  readonly step?: number;
  /** The value is the index of the chosen one. */
  readonly options?: readonly string[];
  /** The value is 0xRRGGBB. */
  readonly color?: true;
}

export function numberParam(
  k: string,
  label: string,
  min: number,
  max: number,
  def: number,
  step?: number,
): EffectParam {
  return { k, label, min, max, def, ...(step !== undefined && { step }) };
}

export function choiceParam(k: string, label: string, options: readonly string[], def = 0): EffectParam {
  return { k, label, min: 0, max: options.length - 1, def, step: 1, options };
}

export function colourParam(k: string, label: string, def: number): EffectParam {
  return { k, label, min: 0, max: 0xffffff, def, step: 1, color: true };
}

export const stepOfParam = (param: EffectParam): number =>
  param.step ?? (param.max - param.min > 20 ? 1 : 0.01);

export function defaultsOf(params: readonly EffectParam[]): { [key: string]: number } {
  return Object.fromEntries(params.map((param) => [param.k, param.def]));
}
