using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>What one kind of hit does to its target.</summary>
public abstract class InteractionPackage
{
    /// <param name="shooter">None when nobody in particular did it.</param>
    public abstract void ParseAndHandlePackage(QBWorldObjectClient target, QBPlayer? shooter, InteractionData data);
}

/// <summary>What each kind of hit does. The items bring theirs.</summary>
public static class AvatarPackages
{
    public static void Set(InteractionPackageType type, InteractionPackage package) => SessionState.Get<Kept>()[type] = package;

    /// <summary>False for a kind that does nothing to anybody.</summary>
    public static bool TryGet(InteractionPackageType type, [MaybeNullWhen(false)] out InteractionPackage package) =>
        SessionState.Get<Kept>().TryGetValue(type, out package);

    sealed class Kept : Dictionary<InteractionPackageType, InteractionPackage>;
}
