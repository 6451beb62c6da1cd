namespace Pavuro.Model;

/// <summary>How a material feels to what touches it.</summary>
/// <param name="Toughness">The damage that a cube of it withstands.</param>
public readonly record struct PhysicalProperties(float Friction, float Bouncyness, float Softness, float StaticFriction, float Toughness);
