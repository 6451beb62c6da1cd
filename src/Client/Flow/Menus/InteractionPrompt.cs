using Pavuro.Client.Inventory;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>Appears at an object that the player can use. Says what using it does, or which item the player takes.</summary>
public sealed class InteractionPrompt : Component
{
    /// <summary>In meters above the object's center.</summary>
    const float Above = 0.7f;

    /// <summary>Minimum distances to the edges of the screen, as a fraction of its size: left and right, bottom, and top.</summary>
    const float Aside = 0.12f, Below = 0.14f, Over = 0.2f;

    /// <summary>Distance to a hint, in units of the screens.</summary>
    const float OverHint = 12;

    static readonly Dictionary<WorldObjectType, string> deeds = new()
    {
        [WorldObjectType.GameCoinChest] = TM.N_("Open"),
        [WorldObjectType.GamePointChest] = TM.N_("Open"),
        [WorldObjectType.Flag] = TM.N_("Take the flag"), [WorldObjectType.PickupItemSpawner] = TM.N_("Take"),
        [WorldObjectType.CollectTheItemCollectableInstance] = TM.N_("Take"),
    };

    int shown = -1;

    /// <summary>Set by the template.</summary>
    public List<Text> Deeds { get; set; } = [];

    /// <summary>The hints at the bottom of the screen. The prompt stays above them.</summary>
    public required NotificationArea Hints { get; set; }

    public void Show(int thing)
    {
        shown = thing;
        string deed = Thing is QBPickupItemBase item && ObjectTexts.NameOf(item.DocumentationType) is { Length: > 0 } name ? name
            : TM._(DeedOf(Thing));
        foreach (var text in Deeds)
            text.Value = deed;
        Place();
    }

    QBWorldObjectClient? Thing => QBGameControllerBase.WOCMOrNull?.GetWorldObjectClient(shown);

    static string DeedOf(QBWorldObjectClient? thing)
    {
        // A vehicle spawner gives the player one of its vehicles.
        if (thing is QBWorldObjectSpawner place)
            thing = QBGameControllerBase.WOCM.GetWorldObjectClient(place.SpawnWorldObjectID);
        return thing?.Kind.Travel switch
        {
            Travel.Drives => TM.N_("Drive"),
            Travel.Flies => TM.N_("Fly"),
            _ => thing is not null && deeds.TryGetValue(thing.WorldObjectType, out string? own) ? own : TM.N_("Use"),
        };
    }

    protected override void LateUpdate() => Place();

    void Place()
    {
        if (Thing is not { } wo || Camera.Main.OrNull() is not { } eye)
            return;
        var pixel = eye.WorldToScreen(wo.GetTargetPosition() + new Vector3(0, Above, 0));
        // For objects behind the player, it is at the bottom of the screen.
        var place = pixel.Z > 0 ? new Vector2(pixel.X, pixel.Y) : new(eye.PixelWidth / 2f, 0);
        var size = new Vector2(eye.PixelWidth, eye.PixelHeight);
        var least = size * new Vector2(Aside, Below);
        if (Hints.IsShowing)
        {
            var hint = Hints.ContentHolder.Rect;
            least.Y = MathF.Max(least.Y, hint.ToScreen(hint.Max).Y + (OverHint - Rect.Min.Y) * Rect.PixelsPerUnit);
        }
        Rect.ScreenPosition = Vector2.Clamp(place, least, size * new Vector2(1 - Aside, 1 - Over));
    }
}
