namespace Pavuro.Model;

/// <summary>What a package from one world object to another holds.</summary>
public enum PackageType : byte
{
    /// <summary>The bytes of an <see cref="InteractionData"/>.</summary>
    Interaction = 0,
}
