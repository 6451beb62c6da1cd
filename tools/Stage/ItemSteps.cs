using System.Collections;
using System.Globalization;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for the items that the player holds.</summary>
static class ItemSteps
{
    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar ?? throw new StageException("there is no avatar.");

    internal static void Register()
    {
        StageSteps.Register("take", (_, words) => Take(words.Word(1)));
        StageSteps.Register("fire", (_, words) => Fire(words.Count > 1 ? words.Number(1) : 0));
        // until Shotgun: another player holds one. until shooting: another player holds the fire button; until calm: nobody does.
        foreach (var type in Enum.GetValues<AvatarItemType>())
            StageSteps.Conditions[type.ToString()] = () => Others().Any(other => other.CurrentPickup.OrNull()?.Type == type);
        // Items that the player can holster or drop.
        StageSteps.Conditions["holding"] = () => Avatar.CurrentPickup.OrNull() is { Type: not AvatarItemType.Hand };
        StageSteps.Conditions["emptyhanded"] = () => Avatar.CurrentPickup.OrNull() is not { Type: not AvatarItemType.Hand };
        StageSteps.Conditions["shooting"] = () => Others().Any(other => (bool)other.IsFiring.Value!);
        StageSteps.Conditions["calm"] = () => !Others().Any(other => (bool)other.IsFiring.Value!);
        StageSteps.Values["item"] = () => Avatar.CurrentPickup.OrNull()?.Type.ToString() ?? "none";
        StageSteps.Values["ammo"] = () => (Avatar.CurrentPickup.OrNull()?.Quantity ?? 0).ToString(CultureInfo.InvariantCulture);
    }

    static IEnumerable<QBAvatar> Others() => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBAvatar>()
        .Where(avatar => avatar is not QBAvatarLocal);

    /// <summary>
    /// Goes to the nearest pickup of this type, takes it, and returns: take Bazooka, take "rail gun". Waits while all pickups are empty.
    /// </summary>
    static IEnumerator Take(string name)
    {
        var (place, hands) = (AvatarSteps.Place, Avatar.SceneObject.Get<UseInteractorHandler>()!);
        var pickup = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
            .Where(pickup => string.Equals(pickup.Type.ToString(), name.Replace(" ", ""), StringComparison.OrdinalIgnoreCase))
            .MinBy(pickup => (!pickup.CanPickUp, Vector3.Distance(pickup.WorldPosition, place)))
            ?? throw new StageException($"there is no pickup with {name}.");
        for (double start = Time.Real; !pickup.CanPickUp;)
            yield return Time.Real - start < StageSteps.Timeout ? null : throw new StageException($"the pickup with {name} stays empty.");
        AvatarSteps.Put(pickup.WorldPosition, Avatar.WorldRotation);
        for (double start = Time.Real; pickup.CanPickUp;)
        {
            if (Time.Real - start > StageSteps.Timeout)
                throw new StageException($"the player can't take {name}.");
            yield return null;
            if (pickup.CanPickUp && Time.Real - start > 0.3)
                hands.Use();
        }
        AvatarSteps.Put(place, Avatar.WorldRotation);
        // Waits until the camera looks along the item.
        for (int i = 0; i < 20; i++)
            yield return null;
    }

    /// <summary>Holds the fire button for the given seconds. Without a time, fires once.</summary>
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
