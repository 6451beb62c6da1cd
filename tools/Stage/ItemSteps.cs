using System.Collections;
using System.Globalization;
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>What scripts can say about what the player holds.</summary>
static class ItemSteps
{
    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayerOrNone?.PlayAvatar ?? throw new StageException("nobody walks here.");

    internal static void Register()
    {
        StageSteps.Register("take", (_, words) => Take(words.Word(1)));
        StageSteps.Register("fire", (_, words) => Fire(words.Count > 1 ? words.Number(1) : 0));
        // until Shotgun: somebody else holds one. until shooting: he presses the button; until calm: nobody does.
        foreach (var type in Enum.GetValues<AvatarItemType>())
            StageSteps.Conditions[type.ToString()] = () => Others().Any(other => other.CurrentPickup.OrNone()?.Type == type);
        // What he can put away or give away.
        StageSteps.Conditions["holding"] = () => Avatar.CurrentPickup.OrNone() is { Type: not AvatarItemType.Hand };
        StageSteps.Conditions["emptyhanded"] = () => Avatar.CurrentPickup.OrNone() is not { Type: not AvatarItemType.Hand };
        StageSteps.Conditions["shooting"] = () => Others().Any(other => (bool)other.IsFiring.Value!);
        StageSteps.Conditions["calm"] = () => !Others().Any(other => (bool)other.IsFiring.Value!);
        StageSteps.Values["item"] = () => Avatar.CurrentPickup.OrNone()?.Type.ToString() ?? "none";
        StageSteps.Values["ammo"] = () => (Avatar.CurrentPickup.OrNone()?.Quantity ?? 0).ToString(CultureInfo.InvariantCulture);
    }

    static IEnumerable<QBAvatar> Others() => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBAvatar>()
        .Where(avatar => avatar is not QBAvatarLocal);

    /// <summary>
    /// Goes to the nearest one that lies about, takes it, and comes back: take Bazooka, take "rail gun". He waits while all stands are
    /// empty.
    /// </summary>
    static IEnumerator Take(string name)
    {
        var (place, hands) = (AvatarSteps.Place, Avatar.SceneObject.Get<UseInteractorHandler>()!);
        var pickup = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
            .Where(pickup => string.Equals(pickup.Type.ToString(), name.Replace(" ", ""), StringComparison.OrdinalIgnoreCase))
            .MinBy(pickup => (!pickup.CanPickUp, Vector3.Distance(pickup.WorldPosition, place)))
            ?? throw new StageException($"no {name} lies about here.");
        for (double start = Time.Real; !pickup.CanPickUp;)
            yield return Time.Real - start < StageSteps.Patience ? null : throw new StageException($"the stand of the {name} stays empty.");
        AvatarSteps.Put(pickup.WorldPosition, Avatar.WorldRotation);
        for (double start = Time.Real; pickup.CanPickUp;)
        {
            if (Time.Real - start > StageSteps.Patience)
                throw new StageException($"he can't take {name}.");
            yield return null;
            if (pickup.CanPickUp && Time.Real - start > 0.3)
                hands.Use();
        }
        AvatarSteps.Put(place, Avatar.WorldRotation);
        // The camera comes to look along it.
        for (int i = 0; i < 20; i++)
            yield return null;
    }

    /// <summary>Holds the button for so many seconds; once, if none are given.</summary>
    static IEnumerator Fire(float seconds)
    {
        StageSteps.Hands.Press(Key.MouseLeft, true);
        yield return null;
        for (double start = Time.Now; Time.Now - start < seconds;)
            yield return null;
        StageSteps.Hands.Press(Key.MouseLeft, false);
        for (int i = 0; i < 2; i++)
            yield return null;
    }
}
