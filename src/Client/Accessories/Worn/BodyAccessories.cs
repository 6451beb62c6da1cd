namespace Pavuro.Client.Accessories;

/// <summary>
/// The accessories of a body, at most one in each slot. They are attached to the bones of its template, and loaded when they are needed.
/// </summary>
public sealed class BodyAccessories : Component
{
    static readonly Dictionary<AccessorySlotType, Vector3> places = new()
    {
        [AccessorySlotType.Head] = new(0, 0.6f, 0.05f), [AccessorySlotType.Torso] = default,
        [AccessorySlotType.Back] = new(0, 0.4342f, -0.36f),
    };

    readonly Dictionary<AccessorySlotType, Accessory> attached = [];
    readonly Dictionary<AccessorySlotType, WornAccessory> worn = [];
    string movement = "Idle";

    public required SceneObject Head { get; set; }

    public required SceneObject Torso { get; set; }

    /// <summary>Called when an accessory has been added, removed or moved.</summary>
    public event Action? Changed;

    /// <summary>In order of slots, including accessories that are still loading.</summary>
    public IEnumerable<WornAccessory> Worn => worn.Values.OrderBy(thing => thing.Slot);

    /// <summary>The accessories that are loaded.</summary>
    public IReadOnlyDictionary<AccessorySlotType, Accessory> Attached => attached;

    /// <summary>Whether all accessories are loaded.</summary>
    public bool IsComplete => attached.Count == worn.Count;

    /// <summary>Whether the body is visible.</summary>
    public bool IsVisible
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = true;

    /// <summary>Whether the body and its accessories repeat all animations.</summary>
    public bool Repeats
    {
        get;
        set
        {
            field = value;
            foreach (var accessory in attached.Values)
                Repeat(accessory);
        }
    }

    /// <summary>Whether only the shadow is visible, for first-person view.</summary>
    public bool IsShadow
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Whether something else is on the back, such as a jetpack. It replaces the accessory there.</summary>
    public bool IsBackTaken
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>The height of the hat above the head, in meters.</summary>
    public float HatHeight => attached.TryGetValue(AccessorySlotType.Head, out var hat)
        ? MathF.Max(0, hat.Top * worn[AccessorySlotType.Head].Scale + worn[AccessorySlotType.Head].Offset)
        : 0;

    /// <summary>The width of the widest accessory, in meters.</summary>
    public float Width => attached.Values.Where(static thing => thing.IsSolid)
        .Select(static thing => thing.LocalBounds.Size.X * thing.Transform.LocalScale.X).DefaultIfEmpty().Max();

    public WornAccessory? this[AccessorySlotType slot] => worn.GetValueOrDefault(slot);

    public bool Wears(int asset) => worn.Values.Any(thing => thing.Asset == asset);

    /// <summary>The world position of a slot, even if it is empty.</summary>
    /// <param name="offset">Relative to the bone: right, up and forward, in meters.</param>
    public Vector3 GetSlotPosition(AccessorySlotType slot, Vector3 offset)
    {
        var bone = BoneOf(slot).Transform;
        return bone.Position + Vector3.Transform(offset, bone.Rotation);
    }

    /// <summary>Replaces all accessories.</summary>
    public void Wear(IEnumerable<WornAccessory> things)
    {
        worn.Clear();
        foreach (var thing in things)
            worn[thing.Slot] = thing;
        foreach (var (slot, accessory) in attached.ToArray())
        {
            if (worn.GetValueOrDefault(slot)?.Path == accessory.Path)
                continue;
            // It would otherwise be visible in images that are taken in this frame.
            accessory.OrNull()?.Object.SetActive(false);
            accessory.OrNull()?.Object.Destroy();
            attached.Remove(slot);
        }
        foreach (var (slot, thing) in worn)
        {
            if (attached.ContainsKey(slot))
                Place(slot);
            else
                AccessoryLoader.Load(thing.Path, accessory => Attach(slot, accessory));
        }
        Changed?.Invoke();
    }

    /// <summary>Call this when the body starts a movement.</summary>
    public void OnMovement(string name)
    {
        movement = name;
        foreach (var accessory in attached.Values)
            accessory.OnMovement(name);
    }

    protected override void OnDestroy() => worn.Clear();

    /// <summary>Does nothing if the body has been destroyed or the slot has changed while the accessory was loading.</summary>
    void Attach(AccessorySlotType slot, Func<SceneObject, Accessory> create)
    {
        if (IsDestroyed || worn.GetValueOrDefault(slot) is not { } thing || attached.ContainsKey(slot))
            return;
        var accessory = create(BoneOf(slot));
        if (accessory.Path != thing.Path)
        {
            accessory.Object.Destroy();
            return;
        }
        accessory.Object.SetLayerBelow(Object.Layer);
        attached.Add(slot, accessory);
        Place(slot);
        Show(slot, accessory);
        Repeat(accessory);
        accessory.OnMovement(movement);
        Changed?.Invoke();
    }

    SceneObject BoneOf(AccessorySlotType slot) => slot == AccessorySlotType.Head ? Head : Torso;

    void Repeat(Accessory accessory)
    {
        if (Repeats)
            accessory.Get<AccessoryMotion>()?.Repeat();
    }

    void Place(AccessorySlotType slot)
    {
        var (place, thing) = (attached[slot].Transform, worn[slot]);
        (place.LocalPosition, place.LocalRotation, place.LocalScale) =
            (places[slot] + new Vector3(0, thing.Offset, 0), Quaternion.Identity, new(thing.Scale));
    }

    void Show()
    {
        foreach (var (slot, accessory) in attached)
            Show(slot, accessory);
    }

    void Show(AccessorySlotType slot, Accessory accessory) =>
        accessory.Show(IsVisible && !(IsBackTaken && slot == AccessorySlotType.Back), IsShadow);
}
