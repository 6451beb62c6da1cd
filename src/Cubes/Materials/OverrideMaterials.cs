namespace Pavuro.Cubes;

/// <summary>Test materials, added after the server's. For development only.</summary>
public sealed class OverrideMaterials : Component
{
    const string File = "Materials.txt";

    public List<OverrideMaterial> Materials { get; set; } = [];

    /// <summary>Set this to write the SQL lines into "Materials.txt" once.</summary>
    public bool DumpToSql { get; set; }

    public void Register(QBMaterialRepository materials)
    {
        foreach (var material in Materials)
            material.Register(materials);
    }

    protected override void Update()
    {
        if (!DumpToSql)
            return;
        DumpToSql = false;
        Log.Info("Dumping override materials to sql...");
        System.IO.File.WriteAllText(File, string.Concat(Materials) + Environment.NewLine);
    }
}
