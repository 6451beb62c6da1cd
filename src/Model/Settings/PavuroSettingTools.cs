namespace Pavuro.Model;

/// <summary>
/// Converts settings trees to data dictionaries and back. A tree is stored as nested dictionaries with its root's key: a group as a
/// dictionary, a leaf as its value.
/// </summary>
public static class PavuroSettingTools
{
    /// <summary>
    /// Creates a tree from the values with the prototype root's key. Returns null if the key is missing. Throws for settings that the
    /// prototype doesn't contain and for invalid values.
    /// </summary>
    public static PavuroSettingsCollectionBase? CreateFromValues(
        DataDictionary values, PavuroSettingsCollectionBase prototypeRoot, PavuroSettingValueFactory factory) =>
        values.TryGetValue(prototypeRoot.Key, out object? stored)
            ? (PavuroSettingsCollectionBase)CreateFromValues(new(prototypeRoot.Key, stored), prototypeRoot, null, factory)
            : null;

    public static PavuroSettingWrapperBase CreateFromValues(
        KeyValuePair<string, object?> valuePair, PavuroSettingWrapperBase prototype, PavuroSettingsCollectionBase? parent,
        PavuroSettingValueFactory factory)
    {
        if (prototype is not PavuroSettingsCollectionBase group)
            return factory(valuePair, (PavuroSettingValueWrapperBase)prototype, parent);
        var node = group.CopyWithOutChildren(parent);
        foreach (var inner in PavuroSettingsFactory.Stored<DataDictionary>(valuePair))
            node.AddChild(CreateFromValues(inner, group.Children[inner.Key], node, factory));
        return node;
    }

    /// <summary>All settings of the prototype, with stored values or defaults.</summary>
    public static PavuroSettingsCollectionBase CreatePrototypeWithUserValues(
        DataDictionary userValues, PavuroSettingsCollectionBase prototypeRoot, PavuroSettingValueFactory factory)
    {
        var target = CreateDeepCopy(prototypeRoot, factory);
        if (CreateFromValues(userValues, prototypeRoot, factory) is { } source)
            OverrideValues(target, source);
        return target;
    }

    public static PavuroSettingsCollectionBase CreateDeepCopy(PavuroSettingsCollectionBase source, PavuroSettingValueFactory factory) =>
        CreateFromValues(PavuroSettingsToDictionary(source), source, factory)!;

    /// <summary>Copies all values from the source. The target must contain all its settings.</summary>
    public static void OverrideValues(PavuroSettingWrapperBase? target, PavuroSettingWrapperBase? source)
    {
        if (target == null)
            throw new ArgumentException("Entry not found in target");
        if (source == null)
            throw new ArgumentException("Source is null");
        if (target.GetType() != source.GetType())
            throw new ArgumentException("Source and target type are not the same");
        if (source is PavuroSettingValueWrapperBase leaf)
            ((PavuroSettingValueWrapperBase)target).PavuroSetting.Value = leaf.PavuroSetting.Value;
        else if (source is PavuroSettingsCollectionBase group)
        {
            foreach (var (key, child) in group.Children)
                OverrideValues(((PavuroSettingsCollectionBase)target).Children[key], child);
        }
        else
            throw new ArgumentException("Unknown base type");
    }

    public static DataDictionary PavuroSettingsToDictionary(PavuroSettingWrapperBase node) =>
        PavuroSettingsToDictionary(node, []);

    /// <summary>Adds a node's stored form to a dictionary that doesn't contain its key yet, and returns the dictionary.</summary>
    public static DataDictionary PavuroSettingsToDictionary(PavuroSettingWrapperBase node, DataDictionary dictionary)
    {
        dictionary.Add(node.Key, StoredForm(node));
        return dictionary;
    }

    /// <summary>Visits all nodes, each group before its children.</summary>
    public static void Traverse(PavuroSettingWrapperBase? root, Action<PavuroSettingWrapperBase> callback)
    {
        if (root == null)
            return;
        callback(root);
        if (root is PavuroSettingsCollectionBase group)
        {
            foreach (var child in group.Children.Values)
                Traverse(child, callback);
        }
    }

    /// <summary>Visits all entries, each inner dictionary before its entries.</summary>
    public static void Traverse(DataDictionary dictionary, Action<KeyValuePair<string, object?>> callback)
    {
        foreach (var entry in dictionary)
        {
            callback(entry);
            if (entry.Value is DataDictionary inner)
                Traverse(inner, callback);
        }
    }

    public static PavuroSettingWrapperBase GetRoot(PavuroSettingWrapperBase node)
    {
        while (node.Parent is { } parent)
            node = parent;
        return node;
    }

    /// <summary>The path from the root to the node. If the node is a group, it is empty.</summary>
    public static DataDictionary GetSettingBranch(PavuroSettingWrapperBase node) =>
        BelowParents(node, node is PavuroSettingsCollectionBase ? new DataDictionary() : StoredForm(node));

    /// <summary>The path from the root to the node and its content. Used as a change that sets the node.</summary>
    public static DataDictionary GetSubTree(PavuroSettingWrapperBase node) => BelowParents(node, StoredForm(node));

    /// <summary>Whether the destination contains the same path as the one from the node's root to the node.</summary>
    public static bool RootDestinationContains(PavuroSettingWrapperBase node, PavuroSettingWrapperBase destinationNode)
    {
        var path = new Stack<string>();
        for (PavuroSettingWrapperBase? step = node; step != null; step = step.Parent)
            path.Push(step.Key);
        var cursor = destinationNode;
        foreach (string key in path)
        {
            // The roots have the same key.
            if (key == cursor.Key)
                continue;
            if (cursor is not PavuroSettingsCollectionBase group || !group.Children.TryGetValue(key, out var child))
                return false;
            cursor = child;
        }
        return true;
    }

    /// <summary>Throws for attribute settings that are unknown, out of range or of the wrong type.</summary>
    public static void EnforceSettingsConstraints(AttributeSettingWoType attributeSettingWoType, DataDictionary data)
    {
        var root = AttributePrototypeSettingsManager.GetRoot(attributeSettingWoType);
        if (CreateFromValues(data, root, PavuroSettingsFactory.PavuroSettingValueFactory) is { } settings)
            CommonUtils.PartialUpdateHashtable(data, PavuroSettingsToDictionary(settings));
    }

    static object StoredForm(PavuroSettingWrapperBase node)
    {
        if (node is not PavuroSettingsCollectionBase group)
            return ((PavuroSettingValueWrapperBase)node).PavuroSetting.Value;
        var entries = new DataDictionary(group.Children.Count);
        foreach (var child in group.Children.Values)
            entries.Add(child.Key, StoredForm(child));
        return entries;
    }

    static DataDictionary BelowParents(PavuroSettingWrapperBase node, object content)
    {
        var branch = new DataDictionary(1) { [node.Key] = content };
        for (var parent = node.Parent; parent != null; parent = parent.Parent)
            branch = new(1) { [parent.Key] = branch };
        return branch;
    }
}
