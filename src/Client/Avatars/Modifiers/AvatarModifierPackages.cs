namespace Pavuro.Client.Avatars;

/// <summary>The active modifier packages of a body.</summary>
public sealed class AvatarModifierPackages
{
    static readonly IReadOnlyDictionary<int, float> noValues = new Dictionary<int, float>();

    /// <summary>The oldest first.</summary>
    readonly List<AvatarModifierPackage> packages = [];

    /// <summary>Raised when the hands can't hold weapons anymore.</summary>
    public event EventHandler? OnUnequipItemEvent;

    public event EventHandler? OnDisableVehiclesEvent;

    /// <summary>Raised before a package is removed.</summary>
    public event Action<AvatarModifierPackage>? OnModifierExpired;

    /// <summary>Removes expired packages.</summary>
    public void Update() => Remove(static package => package.IsExpired);

    /// <summary>Removes all packages that don't persist after a respawn.</summary>
    public void ClearNonPersistantModifiers() => Remove(static package => !package.IsPersistent);

    public void ClearModifiers() => Remove(static _ => true);

    /// <summary>Adds a package. Raises the events for emptying the hands or leaving the seat if it requires that.</summary>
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

    /// <summary>Adds a package, which may renew or end others, or cancel out with them.</summary>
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

    /// <summary>Ends a package. It stays active until the next <see cref="Update"/>.</summary>
    public void RemoveModifier(AvatarModifierPackageType type, int id) => Find(type, id)?.End();

    /// <summary>Ends all packages of a type, no matter which player caused them.</summary>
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

    /// <summary>Applies all factors, then all additions, then the last override.</summary>
    public float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) => Evaluate(effect, baseValue, null);

    /// <summary>Computes the value separately for each actor who has caused such an effect.</summary>
    public IReadOnlyDictionary<int, float> ComputeModifierEffectGroupedById(AvatarModifierEffect effect, float baseValue)
    {
        if (!HasModifierEffect(effect))
            return noValues;
        var values = new Dictionary<int, float>();
        foreach (var package in packages)
            if (!values.ContainsKey(package.Id) && HasEffect(package, effect))
                values.Add(package.Id, Evaluate(effect, baseValue, package.Id));
        return values;
    }

    /// <summary>Returns how a new package of a type would be handled.</summary>
    public ModifierActions GetActionToTakeWithPackageType(AvatarModifierPackageType type)
    {
        foreach (var package in packages)
            if (package.FindAction(type) is { } action)
                return action;
        return ModifierActions.Add;
    }

    /// <summary>Returns false if the new package cancels out with another one.</summary>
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

    void Remove(Predicate<AvatarModifierPackage> isRemoved)
    {
        // Subscribers may remove other packages too.
        for (int i = packages.Count - 1; i >= 0; i = Math.Min(i, packages.Count) - 1)
        {
            var package = packages[i];
            if (!isRemoved(package))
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
