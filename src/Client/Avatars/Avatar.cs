/*
 * Keeps an avatar's visible effects in step with its runtime modifiers, and answers queries about
 * its place, size and team from the QBAvatar. Initialize has to run first, because nearly
 * everything else reads that reference. UpdateModifiers compares new data with the effects on
 * display and passes the differences to Hide and Show. A hidden effect may linger in a second
 * list, from which Show takes it back or Update deactivates it when its time is up.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The component in a <see cref="QBAvatar"/>'s template that shows its modifiers and receives hits.</summary>
public abstract class Avatar : Component, IMovable, IAffectedAvatar
{
    static readonly Vector3 extent = new(0.8f, 1.9f, 0.8f);

    /// <summary>The visible effect of each modifier type, and its renewal count when it was last updated.</summary>
    readonly Dictionary<AvatarModifierPackageType, (AvatarModifier Look, byte Renewals)> modifiers = [];

    /// <summary>
    /// Effects that have ended but may continue. For example, avatars standing in a fire catch fire again each time it has burned out.
    /// </summary>
    readonly List<(AvatarModifierPackageType Type, AvatarModifier Look, float Until)> ending = [];

    /// <summary>Number of active modifiers for each effect.</summary>
    readonly byte[] modifierEffectCount = new byte[Enum.GetValues<AvatarModifierEffect>().Length];

    /// <summary>
    /// Used only within UpdateModifiers; kept as a field so that the list is reused between calls.
    /// </summary>
    readonly List<AvatarModifierPackageType> gone = [];
    AvatarFader? fader;

    public QBAvatar QBAvatar { get; private set; } = null!;

    public bool IsLocal { get; private set; }

    public Collider? Collider { get; private set; }

    /// <summary>Null if the avatar has no items.</summary>
    public InteractionDataHandlerBase? InteractionDataHandlerBase { get; private set; }

    /// <summary>
    /// Throws while the QBAvatar has no body, so callers must know that one exists.
    /// </summary>
    public QBBodyObject Body => (QBBodyObject)QBAvatar.Body!.Component!;

    /// <summary>
    /// With fewer than two teams the answer is None, without looking up the owner.
    /// </summary>
    public QBTeam Team => QBGameControllerBase.Game.TeamManager.TeamCount > 1
        ? QBGameControllerBase.Game.TeamManager.GetTeamFromActorNr(QBAvatar.OwnerActorNr)
        : QBTeam.None;

    public float Size => QBAvatar.Size.Value;

    public Vector3 Position => Transform.Position;

    public Vector3 Velocity => QBAvatar.VelocityAbsolute;

    /// <summary>
    /// The center is raised by half the height because Position is at the bottom of the box. At
    /// scale 2, it lies 1.9 above Position.
    /// </summary>
    public Bounds Bounds => new(Position + new Vector3(0, extent.Y / 2, 0) * Transform.Scale, extent * Transform.Scale);

    public virtual void Initialize(QBAvatar qbAvatar, bool isLocal)
    {
        (QBAvatar, IsLocal) = (qbAvatar, isLocal);
        InteractionDataHandlerBase = Get<InteractionDataHandlerBase>();
        Collider = Get<Collider>();
        fader = Get<AvatarFader>();
        Object.GetOrAdd<WaterSplashComponent>().Initialize(this);
    }

    public void SetScale(float scale) => QBAvatar.Scale = new(scale);

    public void OnHealthChange(float health)
    {
        foreach (var (look, _) in modifiers.Values)
            look.OnHealthChange(health);
    }

    public void OnModeChange(SpawnRoleModeType mode)
    {
        foreach (var (look, _) in modifiers.Values)
            look.OnModeChange(mode);
    }

    /// <summary>Whether others can touch and hit the avatar.</summary>
    public void SetTangible(bool isTangible)
    {
        Collider.OrNull()?.Enabled = isTangible;
        InteractionDataHandlerBase.OrNull()?.Enabled = isTangible;
    }

    /// <param name="factor">From 0 (invisible) to 1.</param>
    public void SetTransparency(float factor)
    {
        fader.OrNull()?.SetTransparency(factor);
        QBAvatar.Body?.Blinker.Opacity = factor;
    }

    public void OnEnterVehicle() => Get<WaterSplashComponent>()?.Enabled = false;

    public void OnExitVehicle() => Get<WaterSplashComponent>()?.Enabled = true;

    /// <summary>Whether a visible modifier has this effect.</summary>
    public bool HasModifierEffect(AvatarModifierEffect effect) => modifierEffectCount[(int)effect] != 0;

    /// <param name="newModifiers">The avatar's runtime value "modifiers".</param>
    public void UpdateModifiers(DataDictionary newModifiers)
    {
        // Types are collected first and hidden afterwards, since Hide removes entries from the
        // dictionary being enumerated here.
        gone.Clear();
        foreach (var type in modifiers.Keys)
            if (!newModifiers.ContainsKey(BodyEffects.All[type].Key))
                gone.Add(type);
        foreach (var type in gone)
            Hide(type);
        // Entries whose value isn't a byte or whose key yields None are skipped.
        foreach (var (key, value) in newModifiers)
            if (value is byte renewals
                && AvatarModifierPackageFactory.ReadKey((string)key) is var type and not AvatarModifierPackageType.None)
                Show(type, renewals);
    }

    protected override void Update()
    {
        // Runs backwards so that RemoveAt shifts only entries that were already visited.
        for (int i = ending.Count - 1; i >= 0; i--)
        {
            if (Time.Now < ending[i].Until)
                continue;
            ending[i].Look.Deactivate();
            ending.RemoveAt(i);
        }
    }

    void Show(AvatarModifierPackageType type, byte renewals)
    {
        if (modifiers.TryGetValue(type, out var shown))
        {
            // An equal count means nothing new. Any difference restarts the effect's time, even a
            // step from 255 to 0.
            if (shown.Renewals == renewals)
                return;
            shown.Look.ResetTimeStamp();
            modifiers[type] = (shown.Look, renewals);
            return;
        }
        // An effect in its afterglow is taken back without a new Activate, so it continues
        // seamlessly. Leaving the ending list keeps Update from deactivating it.
        int before = ending.FindIndex(ended => ended.Type == type);
        if (before >= 0)
        {
            modifiers.Add(type, (ending[before].Look, renewals));
            ending.RemoveAt(before);
        }
        else
        {
            // Returns before anything is recorded, so the next UpdateModifiers tries again.
            if (QBAvatar.Body is null || AvatarModifier.CreateFromType(type).OrNull() is not { } look)
                return;
            modifiers.Add(type, (look, renewals));
            look.Activate(this);
            // Later changes are only passed on as they happen, so a new effect needs the current
            // values now.
            look.OnHealthChange(QBAvatar.Health.Value);
            look.OnModeChange((SpawnRoleModeType)QBAvatar.SpawnRoleModeTypes.Get<int>());
        }
        // Counts instead of flags, because modifiers can share an effect: with two, ending one
        // leaves 1 and HasModifierEffect stays true.
        foreach (var change in BodyEffects.All[type].Changes)
            modifierEffectCount[(int)change.Property]++;
    }

    void Hide(AvatarModifierPackageType type)
    {
        // The type must be among the shown modifiers, otherwise there is no Look to use below.
        modifiers.Remove(type, out var shown);
        if (shown.Look.Afterglow > 0)
            ending.Add((type, shown.Look, Time.Now + shown.Look.Afterglow));
        else
            shown.Look.Deactivate();
        // Must mirror the increments in Show. The count drops at once, even if the look still has
        // its afterglow.
        foreach (var change in BodyEffects.All[type].Changes)
            modifierEffectCount[(int)change.Property]--;
    }
}
