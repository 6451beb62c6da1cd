namespace Pavuro.Client.Avatar;

/// <summary>The packages that act on a body at the moment.</summary>
public sealed class AvatarModifierPackages
{
    readonly List<AvatarModifierPackage> packages = [];

    /// <summary>Drops what has run out.</summary>
    public void Update() => packages.RemoveAll(static package => package.IsExpired);

    /// <summary>A package of the same kind from the same actor begins anew instead.</summary>
    public void AddModifier(AvatarModifierPackageType type, int id, AvatarModifierPackage.AvatarModifier[]? additionalModifiers)
    {
        if (type == AvatarModifierPackageType.None)
            return;
        foreach (var package in packages)
        {
            if (package.AvatarModifierPackageType != type || package.Id != id)
                continue;
            package.Renew();
            return;
        }
        packages.Add(AvatarModifierPackageFactory.GetPackage(type, id, additionalModifiers));
    }

    public void RemoveModifier(AvatarModifierPackageType type, int id)
    {
        for (int i = 0; i < packages.Count; i++)
        {
            if (packages[i].AvatarModifierPackageType != type || packages[i].Id != id)
                continue;
            packages.RemoveAt(i);
            return;
        }
    }

    public void ClearModifiers() => packages.Clear();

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
            foreach (var modifier in package.AvatarModifiers)
                if (modifier.AvatarModifierEffect == effect)
                    return true;
        return false;
    }

    /// <summary>The value after all factors, then all additions, then the last override.</summary>
    public float HandleModifierEffect(AvatarModifierEffect effect, float baseValue)
    {
        if (packages.Count == 0)
            return baseValue;
        float factor = 1, sum = 0;
        float? given = null;
        foreach (var package in packages)
        {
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
