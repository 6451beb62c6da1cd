namespace Pavuro.Client.Inventory;

/// <summary>Translated texts about objects, for builders.</summary>
public static class ObjectTexts
{
    /// <summary>Empty for an object without its own name.</summary>
    public static string NameOf(QBWorldObjectDocumentationType type) =>
        ObjectDescriptions.Of(type) is { } description ? TM._(description.Name) : "";

    /// <summary>Each paragraph is translated separately.</summary>
    public static string Translate(string description) =>
        string.Join("\n\n", description.Split("\n\n", StringSplitOptions.RemoveEmptyEntries).Select(TM._));

    /// <summary>Whether a package contains an object of the given type.</summary>
    public static bool Holds(byte[] package, WorldObjectType type) =>
        PavuroDataPackage.Read(new BytePacker(package),
            readRuntimeData: false).WorldObjects.Values.Any(part => part.WorldObjectType == type);
}
