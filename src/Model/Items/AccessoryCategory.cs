namespace Pavuro.Model;

/// <summary>The kinds of accessory.</summary>
public enum AccessoryCategory
{
    Hat = 1,
    Particles = 2,
    BackAccessories = 3,
}
