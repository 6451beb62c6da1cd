using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>The effect of one type of hit on its target.</summary>
public abstract class InteractionPackage
{
    /// <param name="shooter">Null if no player caused the hit.</param>
    public abstract void ParseAndHandlePackage(QBWorldObjectClient target, QBPlayer? shooter, InteractionData data);
}

/// <summary>The effects of all hit types. Items register their own.</summary>
public static class AvatarPackages
{
    public static void Set(InteractionPackageType type, InteractionPackage package) => SessionState.Get<PerSession>()[type] = package;

    /// <summary>Returns false for a type without effect.</summary>
    public static bool TryGet(InteractionPackageType type, [MaybeNullWhen(false)] out InteractionPackage package) =>
        SessionState.Get<PerSession>().TryGetValue(type, out package);

    sealed class PerSession : Dictionary<InteractionPackageType, InteractionPackage>;
}
