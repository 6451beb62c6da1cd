namespace Pavuro.Engine;

/// <summary>A value that a program takes from the material; textures have the unit they are read from.</summary>
readonly record struct Uniform(string Name, int Location, UniformKind Kind, int Unit);
