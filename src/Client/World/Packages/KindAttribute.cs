namespace Pavuro.Client.World;

/// <summary>
/// On the class that shows a kind of world object. <see cref="PavuroPackageClient.WorldObjectFactory"/> finds it by that.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class KindAttribute(WorldObjectType type, FigureOf player = FigureOf.Anybody) : Attribute
{
    public KindAttribute(BlueprintType blueprint) : this(WorldObjectType.Blueprint) => Blueprint = blueprint;

    public WorldObjectType Type => type;

    /// <summary>Tells the kinds apart whose type is <see cref="WorldObjectType.Blueprint"/>.</summary>
    public BlueprintType Blueprint { get; }

    public FigureOf Player => player;
}

/// <summary>Players' figures have a class for each of these, or share that for anybody.</summary>
public enum FigureOf
{
    Anybody,
    ThisPlayer,

    /// <summary>It only shows a role.</summary>
    Nobody,
}
