using Pavuro.Client.Inventory;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>Stands at the thing that can be used, and says what that does, or what it is that one takes.</summary>
public sealed class UseSign : Component
{
    /// <summary>Metres over the middle of the thing.</summary>
    const float Above = 0.7f;

    /// <summary>Parts of the screen that it leaves free at each edge: aside, below and above.</summary>
    const float Aside = 0.12f, Below = 0.14f, Over = 0.2f;

    static readonly Dictionary<WorldObjectType, string> deeds = new()
    {
        [WorldObjectType.GameCoinChest] = TM.N_("Open"),
        [WorldObjectType.GamePointChest] = TM.N_("Open"),
        [WorldObjectType.Flag] = TM.N_("Take the flag"), [WorldObjectType.PickupItemSpawner] = TM.N_("Take"),
        [WorldObjectType.CollectTheItemCollectableInstance] = TM.N_("Take"),
    };

    int shown = -1;

    /// <summary>The template names them.</summary>
    public List<Text> Deeds { get; set; } = [];

    public void Show(int thing)
    {
        shown = thing;
        string deed = Thing is QBPickupItemBase item && ObjectTexts.NameOf(item.DocumentationType) is { Length: > 0 } name ? name
            : TM._(DeedOf(Thing));
        foreach (var text in Deeds)
            text.Value = deed;
        Place();
    }

    QBWorldObjectClient? Thing => QBGameControllerBase.WOCMOrNone?.GetWorldObjectClient(shown);

    static string DeedOf(QBWorldObjectClient? thing)
    {
        // Whoever takes a vehicle from its place gets one like it.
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
        if (Thing is not { } wo || Camera.Main.OrNone() is not { } eye)
            return;
        var pixel = eye.WorldToScreen(wo.GetTargetPosition() + new Vector3(0, Above, 0));
        // What lies behind him is told below.
        var place = pixel.Z > 0 ? new Vector2(pixel.X, pixel.Y) : new(eye.PixelWidth / 2f, 0);
        var size = new Vector2(eye.PixelWidth, eye.PixelHeight);
        Rect.ScreenPosition = Vector2.Clamp(place, size * new Vector2(Aside, Below), size * new Vector2(1 - Aside, 1 - Over));
    }
}
