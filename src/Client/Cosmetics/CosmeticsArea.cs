/*
 * Passes a reset on to the shop highlights, then to the accessory catalogue.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Cosmetics;

/// <summary>What avatars wear.</summary>
public sealed class CosmeticsArea : GameArea
{
    public override void Reset()
    {
        HighlightManager.Reset();
        AccessoryDataManager.Reset();
    }
}
