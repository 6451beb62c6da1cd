namespace Pavuro.Client.Avatars;

/// <summary>Creates packages from the entries in <see cref="BodyEffects"/>.</summary>
public static class AvatarModifierPackageFactory
{
    static readonly Dictionary<AvatarModifierPackageType, AvatarModifierPackage.AvatarModifier[]> modifiers =
        BodyEffects.All.ToDictionary(entry => entry.Key, entry => Array.ConvertAll(entry.Value.Changes,
            change => new AvatarModifierPackage.AvatarModifier(change.Type, change.Property, Const(change.Value))));

    static readonly Dictionary<string, AvatarModifierPackageType> types =
        BodyEffects.All.Values.ToDictionary(effect => effect.Key, effect => effect.Type);

    public static Func<float> Const(float value) => () => value;

    /// <summary>Returns the type with that key in the runtime value "modifiers"; None for unknown keys.</summary>
    public static AvatarModifierPackageType ReadKey(string key) => types.GetValueOrDefault(key);

    /// <summary>Creates a package that starts now.</summary>
    /// <param name="additional">Additional changes beyond those of the type.</param>
    public static AvatarModifierPackage GetPackage(AvatarModifierPackageType type, int id = -1,
        AvatarModifierPackage.AvatarModifier[]? additional = null) =>
        Make(BodyEffects.All[type], type, id, additional);

    /// <summary>Creates a package of any type that makes the avatar invulnerable.</summary>
    /// <param name="time">In seconds.</param>
    public static AvatarModifierPackage AssembleInvulnerabilityPackage(AvatarModifierPackageType type, float time, int id = -1) =>
        Make(BodyEffects.All[AvatarModifierPackageType.SpawnProtection] with { Duration = time }, type, id);

    /// <summary>
    /// Returns the type of packages to which new packages of the given type apply an action; None if there is no such type.
    /// </summary>
    public static AvatarModifierPackageType GetPackageToActWith(AvatarModifierPackageType type, ModifierActions action) =>
        Array.Find(BodyEffects.All[type].Actions, entry => entry.Action == action).Type;

    static AvatarModifierPackage Make(BodyEffect effect, AvatarModifierPackageType type, int id,
        AvatarModifierPackage.AvatarModifier[]? additional = null) => new()
    {
        AvatarModifierPackageType = type, Duration = effect.Duration, Id = id,
        AvatarModifiers = additional is null ? modifiers[effect.Type] : [.. modifiers[effect.Type].Union(additional)],
        ActionsToTakeVsTypes = effect.Actions, IsPersistent = effect.IsPersistent, AdditionPolicy = effect.AdditionPolicy,
    };
}
