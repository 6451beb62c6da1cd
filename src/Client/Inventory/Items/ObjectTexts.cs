namespace Pavuro.Client.Inventory;

/// <summary>What builders read about things, in their language.</summary>
public static class ObjectTexts
{
    /// <summary>Empty for a thing that has no name of its own.</summary>
    public static string NameOf(QBWorldObjectDocumentationType type) =>
        ObjectDescriptions.Of(type) is { } description ? TM._(description.Name) : "";

    /// <summary>Each paragraph is a text of its own.</summary>
    public static string Translate(string description) =>
        string.Join("\n\n", description.Split("\n\n", StringSplitOptions.RemoveEmptyEntries).Select(TM._));

    /// <summary>Whether a package has a thing of that kind in it.</summary>
    public static bool Holds(byte[] package, WorldObjectType type) =>
        PavuroDataPackage.Read(new BytePacker(package),
            readRuntimeData: false).WorldObjects.Values.Any(part => part.WorldObjectType == type);
}
