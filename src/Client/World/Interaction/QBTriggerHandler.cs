namespace Pavuro.Client.World;

/// <summary>
/// Attached to a body that the local player moves, next to its collider. Notifies trigger volumes once a frame: first those that the body
/// has left, then those that it has entered.
/// </summary>
public sealed class QBTriggerHandler : Component
{
    readonly List<TriggerBoxEvents> entered = [], touched = [], changes = [];
    bool fixedUpdatedWasExecuted, wasResetThisFrame;
    Collider? triggingCollider;

    public Collider TriggingCollider => triggingCollider.OrNull() ?? (triggingCollider = Get<Collider>()!);

    /// <summary>Leaves all volumes. Those that the body is still in are entered again.</summary>
    public void Reset()
    {
        wasResetThisFrame = true;
        TriggerBoxEvents[] left = [.. entered];
        touched.Clear();
        entered.Clear();
        foreach (var volume in left)
            Leave(volume);
    }

    protected override void Start()
    {
        if (TriggingCollider == null)
            Log.Error("Did not find collider");
    }

    protected override void FixedUpdate() => fixedUpdatedWasExecuted = true;

    protected override void OnTriggerStay(Collider other)
    {
        if (other.Get<TriggerBoxEvents>() is { } volume && !touched.Contains(volume))
            touched.Add(volume);
    }

    protected override void Update()
    {
        if (!fixedUpdatedWasExecuted)
            return;
        fixedUpdatedWasExecuted = wasResetThisFrame = false;
        foreach (var volume in entered)
            if (!touched.Contains(volume))
                changes.Add(volume);
        int gone = changes.Count;
        foreach (var volume in touched)
            if (!entered.Contains(volume))
                changes.Add(volume);
        // Event handlers may call Reset.
        for (int i = 0; i < changes.Count && !(i >= gone && wasResetThisFrame); i++)
        {
            if (i >= gone)
            {
                entered.Add(changes[i]);
                changes[i].OnQBTriggerEnter(TriggingCollider);
            }
            else if (entered.Remove(changes[i]))
            {
                Leave(changes[i]);
            }
        }
        changes.Clear();
        touched.Clear();
    }

    protected override void OnDisable() => Reset();

    void Leave(TriggerBoxEvents volume) => volume.OrNull()?.OnQBTriggerExit(TriggingCollider);
}
