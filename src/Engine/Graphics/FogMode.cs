/*
 * Selects how fog thickens; values start at 1, so default(FogMode) matches none.
 */
namespace Pavuro.Engine;

public enum FogMode
{
    Linear = 1,
    Exponential = 2,
    ExponentialSquared = 3,
}
