// What several kernels say of four numbers at a time. AssemblyScript, as they are.
// pmin and pmax are used throughout: min and max cost several times as much on common processors.

@inline export function all(value: f32): v128 { return f32x4.splat(value); }
@inline export function add(a: v128, b: v128): v128 { return f32x4.add(a, b); }
@inline export function sub(a: v128, b: v128): v128 { return f32x4.sub(a, b); }
@inline export function mul(a: v128, b: v128): v128 { return f32x4.mul(a, b); }
@inline export function least(a: v128, b: v128): v128 { return f32x4.pmin(a, b); }
@inline export function most(a: v128, b: v128): v128 { return f32x4.pmax(a, b); }
@inline export function pick(yes: v128, no: v128, mask: v128): v128 { return v128.bitselect(yes, no, mask); }
