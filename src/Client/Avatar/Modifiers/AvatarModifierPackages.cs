namespace Pavuro.Client.Avatar;

/// <summary>The packages that act on a body at the moment.</summary>
public sealed class AvatarModifierPackages
{
    static readonly IReadOnlyDictionary<int, float> nobody = new Dictionary<int, float>();

    /// <summary>The oldest first.</summary>
    readonly List<AvatarModifierPackage> packages = [];

    /// <summary>Hands can't hold weapons any more.</summary>
    public event EventHandler? OnUnequipItemEvent;

    public event EventHandler? OnDisableVehiclesEvent;

    /// <summary>A package is about to go.</summary>
    public event Action<AvatarModifierPackage>? OnModifierExpired;

    /// <summary>Drops what has run out.</summary>
    public void Update() => Remove(static package => package.IsExpired);

    /// <summary>Begins anew: only what outlasts that stays.</summary>
    public void ClearNonPersistantModifiers() => Remove(static package => !package.IsPersistent);

    public void ClearModifiers() => Remove(static _ => true);

    /// <summary>Adds a package of that type, and empties the hands or the seat if it asks for that.</summary>
    public void AddModifier(AvatarModifierPackageType type, int id, AvatarModifierPackage.AvatarModifier[]? additionalModifiers)
    {
        if (type == AvatarModifierPackageType.None)
            return;
        var package = AvatarModifierPackageFactory.GetPackage(type, id, additionalModifiers);
        AddModifierPackage(package);
        foreach (var modifier in package.AvatarModifiers)
        {
            if (modifier.AvatarModifierEffect is AvatarModifierEffect.DisablePickups or AvatarModifierEffect.DisableWeapons)
                OnUnequipItemEvent?.Invoke(this, EventArgs.Empty);
            else if (modifier.AvatarModifierEffect == AvatarModifierEffect.DisableVehicles)
                OnDisableVehiclesEvent?.Invoke(this, EventArgs.Empty);
        }
    }

    /// <summary>It may renew others, end them, or end together with them.</summary>
    public void AddModifierPackage(AvatarModifierPackage package)
    {
        if (!HandleNewAvatarModifierPackage(package))
            return;
        if (package.AdditionPolicy == AvatarModifierPackageAdditionPolicy.Renew
            && Find(package.AvatarModifierPackageType, package.Id) is { } present)
            present.Renew();
        else
            packages.Add(package);
    }

    /// <summary>The package acts until the next <see cref="Update"/>.</summary>
    public void RemoveModifier(AvatarModifierPackageType type, int id) => Find(type, id)?.End();

    /// <summary>Ends all packages of a type, whoever caused them.</summary>
    public void RemoveModifier(AvatarModifierPackageType type)
    {
        foreach (var package in packages)
            if (package.AvatarModifierPackageType == type)
                package.End();
    }

    public bool HasModifier(AvatarModifierPackageType type)
    {
        foreach (var package in packages)
            if (package.AvatarModifierPackageType == type)
                return true;
        return false;
    }

    public bool HasModifierEffect(AvatarModifierEffect effect)
    {
        foreach (var package in packages)
            if (HasEffect(package, effect))
                return true;
        return false;
    }

    /// <summary>The value after all factors, then all additions, then the last override.</summary>
    public float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) => Evaluate(effect, baseValue, null);

    /// <summary>The same for each actor who has caused such an effect, as if the others hadn't.</summary>
    public IReadOnlyDictionary<int, float> ComputeModifierEffectGroupedById(AvatarModifierEffect effect, float baseValue)
    {
        if (!HasModifierEffect(effect))
            return nobody;
        var values = new Dictionary<int, float>();
        foreach (var package in packages)
            if (!values.ContainsKey(package.Id) && HasEffect(package, effect))
                values.Add(package.Id, Evaluate(effect, baseValue, package.Id));
        return values;
    }

    /// <summary>What becomes of a package of that type that comes now.</summary>
    public ModifierActions GetActionToTakeWithPackageType(AvatarModifierPackageType type)
    {
        foreach (var package in packages)
            if (package.FindAction(type) is { } action)
                return action;
        return ModifierActions.Add;
    }

    /// <summary>False for a package that ends together with another.</summary>
    bool HandleNewAvatarModifierPackage(AvatarModifierPackage newPackage)
    {
        bool isAdmitted = true;
        foreach (var package in packages)
        {
            switch (newPackage.FindAction(package.AvatarModifierPackageType))
            {
                case ModifierActions.Renew:
                    package.Renew();
                    break;
                case ModifierActions.Replace:
                    package.End();
                    break;
                case ModifierActions.CancelOut:
                    package.End();
                    isAdmitted = false;
                    break;
            }
        }
        return isAdmitted;
    }

    AvatarModifierPackage? Find(AvatarModifierPackageType type, int id)
    {
        foreach (var package in packages)
            if (package.AvatarModifierPackageType == type && package.Id == id)
                return package;
        return null;
    }

    void Remove(Predicate<AvatarModifierPackage> isGone)
    {
        // Whoever hears of it may have others go, too.
        for (int i = packages.Count - 1; i >= 0; i = Math.Min(i, packages.Count) - 1)
        {
            var package = packages[i];
            if (!isGone(package))
                continue;
            OnModifierExpired?.Invoke(package);
            packages.Remove(package);
        }
    }

    static bool HasEffect(AvatarModifierPackage package, AvatarModifierEffect effect)
    {
        foreach (var modifier in package.AvatarModifiers)
            if (modifier.AvatarModifierEffect == effect)
                return true;
        return false;
    }

    float Evaluate(AvatarModifierEffect effect, float baseValue, int? id)
    {
        float factor = 1, sum = 0;
        float? given = null;
        foreach (var package in packages)
        {
            if (id is not null && package.Id != id)
                continue;
            foreach (var modifier in package.AvatarModifiers)
            {
                if (modifier.AvatarModifierEffect != effect)
                    continue;
                float value = modifier.Value();
                switch (modifier.AvatarModifierType)
                {
                    case AvatarModifierType.Multiply: factor *= value; break;
                    case AvatarModifierType.Addition: sum += value; break;
                    case AvatarModifierType.Override: given = value; break;
                }
            }
        }
        return given ?? baseValue * factor + sum;
    }
}
