namespace Pavuro.Model;

/// <summary>A material's effect on objects that touch it.</summary>
/// <param name="Toughness">The damage that a cube of this material withstands.</param>
public readonly record struct PhysicalProperties(float Friction, float Bouncyness, float Softness, float StaticFriction, float Toughness);
