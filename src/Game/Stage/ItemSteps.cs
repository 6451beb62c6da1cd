/*
 * Registers the steps "take" and "fire" and the values "item" and "ammo", which act on the local
 * player's avatar. Take equips an item directly through the avatar, while Fire goes through the
 * mouse button as a person would. Both let some frames pass before they end, so that the next step
 * meets the result.
 */
using System.Collections;
using System.Globalization;
using Pavuro.Client.Avatar;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Game;

/// <summary>What scripts can say about what the player holds.</summary>
static class ItemSteps
{
    /// <summary>
    /// Looked up anew at each use, since the avatar can change. Without one, the step or value
    /// fails with a StageException.
    /// </summary>
    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer?.PlayAvatar ?? throw new StageException("nobody walks here.");

    internal static void Register()
    {
        StageSteps.Register("take", (_, words) => Take(words.Word(1)));
        StageSteps.Register("fire", (_, words) => Fire(words.Count > 1 ? words.Number(1) : 0));
        StageSteps.Values["item"] = () => Avatar.CurrentPickup.OrNone()?.Type.ToString() ?? "none";
        StageSteps.Values["ammo"] = () => (Avatar.CurrentPickup.OrNone()?.Quantity ?? 0).ToString(CultureInfo.InvariantCulture);
    }

    // take SixShooter | take "Rail gun"
    static IEnumerator Take(string name)
    {
        // Spaces are dropped and case is ignored, so "Rail gun" is read as "Railgun". The type
        // must also have a pickup template, because Equip needs the type of that pickup.
        if (!Enum.TryParse<AvatarItemType>(name.Replace(" ", ""), ignoreCase: true, out var type) || !TemplatePool.PickupTemplateLUT.TryGetValue(type, out var pickup))
            throw new StageException($"there is no {name} to take.");
        if (!Avatar.Equipable.Equip(type, pickup.Type, null, 0))
            throw new StageException($"he can't take {name} now.");
        // The camera comes to look along it.
        for (int i = 0; i < 20; i++)
            yield return null;
    }

    /// <summary>Holds the button for so many seconds; once, if none are given.</summary>
    static IEnumerator Fire(float seconds)
    {
        Input.FeedKey(Key.MouseLeft, true);
        yield return null;
        // With 0 seconds this loop ends at once, and the button has been down for the one frame
        // above.
        for (double start = Time.Now; Time.Now - start < seconds;)
            yield return null;
        Input.FeedKey(Key.MouseLeft, false);
        for (int i = 0; i < 2; i++)
            yield return null;
    }
}
