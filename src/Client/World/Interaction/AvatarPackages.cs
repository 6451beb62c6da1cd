using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Client.World;

/// <summary>What each kind of hit does. The items bring theirs.</summary>
public static class AvatarPackages
{
    static readonly Dictionary<InteractionPackageType, InteractionPackage> packages = [];

    public static void Set(InteractionPackageType type, InteractionPackage package) => packages[type] = package;

    /// <summary>False for a kind that does nothing to anybody.</summary>
    public static bool TryGet(InteractionPackageType type, [MaybeNullWhen(false)] out InteractionPackage package) => packages.TryGetValue(type, out package);
}
