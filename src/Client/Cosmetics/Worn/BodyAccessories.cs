namespace Pavuro.Client.Cosmetics;

/// <summary>
/// What a body wears: one thing at most in each slot, on the bones of its template. Things come from the server when they are needed.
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

    /// <summary>Something has come or gone, or sits in another way.</summary>
    public event Action? Changed;

    /// <summary>In the order of the slots, also what is still on its way.</summary>
    public IEnumerable<WornAccessory> Worn => worn.Values.OrderBy(thing => thing.Slot);

    /// <summary>What is there to be seen.</summary>
    public IReadOnlyDictionary<AccessorySlotType, Accessory> Attached => attached;

    /// <summary>Nothing is still on its way.</summary>
    public bool IsComplete => attached.Count == worn.Count;

    /// <summary>Whether the body is there to be seen.</summary>
    public bool IsVisible
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = true;

    /// <summary>The body does everything again and again, and so does what it wears.</summary>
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

    /// <summary>Nothing is seen but its shadow: somebody looks out of its eyes.</summary>
    public bool IsShadow
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>How far it reaches above the head, in metres.</summary>
    public float HatHeight => attached.TryGetValue(AccessorySlotType.Head, out var hat)
        ? MathF.Max(0, hat.Top * worn[AccessorySlotType.Head].Scale + worn[AccessorySlotType.Head].Offset)
        : 0;

    public WornAccessory? this[AccessorySlotType slot] => worn.GetValueOrDefault(slot);

    public bool Wears(int asset) => worn.Values.Any(thing => thing.Asset == asset);

    /// <summary>In the world, also where nothing is worn.</summary>
    /// <param name="offset">To the right of the bone, up and forward, in metres.</param>
    public Vector3 GetSlotPosition(AccessorySlotType slot, Vector3 offset)
    {
        var bone = BoneOf(slot).Transform;
        return bone.Position + Vector3.Transform(offset, bone.Rotation);
    }

    /// <summary>Wears these from now on, and nothing else.</summary>
    public void Wear(IEnumerable<WornAccessory> things)
    {
        worn.Clear();
        foreach (var thing in things)
            worn[thing.Slot] = thing;
        foreach (var (slot, accessory) in attached.ToArray())
        {
            if (worn.GetValueOrDefault(slot)?.Path == accessory.Path)
                continue;
            // A picture may be taken before it has gone.
            accessory.OrNone()?.Object.SetActive(false);
            accessory.OrNone()?.Object.Destroy();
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

    /// <summary>The body begins to do something.</summary>
    public void OnMovement(string name)
    {
        movement = name;
        foreach (var accessory in attached.Values)
            accessory.OnMovement(name);
    }

    protected override void OnDestroy() => worn.Clear();

    /// <summary>Others may be worn by now, or nobody may be there any more.</summary>
    void Attach(AccessorySlotType slot, Func<SceneObject, Accessory> create)
    {
        if (IsGone || worn.GetValueOrDefault(slot) is not { } thing || attached.ContainsKey(slot))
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
        accessory.Show(IsVisible, IsShadow);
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
        foreach (var accessory in attached.Values)
            accessory.Show(IsVisible, IsShadow);
    }
}
