namespace Pavuro.Client.World;

/// <summary>
/// Marks the class for a kind of world object. <see cref="PavuroPackageClient.WorldObjectFactory"/> uses it to find the class.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class KindAttribute(WorldObjectType type, AvatarOwner player = AvatarOwner.Anybody) : Attribute
{
    public KindAttribute(BlueprintType blueprint) : this(WorldObjectType.Blueprint) => Blueprint = blueprint;

    public WorldObjectType Type => type;

    /// <summary>Distinguishes kinds of type <see cref="WorldObjectType.Blueprint"/>.</summary>
    public BlueprintType Blueprint { get; }

    public AvatarOwner Player => player;
}

/// <summary>Avatars have a class for each of these values, or use the one for anybody.</summary>
public enum AvatarOwner
{
    Anybody,
    ThisPlayer,

    /// <summary>The avatar only shows a class.</summary>
    Nobody,
}
