namespace Pavuro.Spare;

/// <summary>How the networks for advertisements on telephones know the game.</summary>
public sealed class AndroidAdData(AndroidAdDataFyber androidAdDataFyber)
{
    public AndroidAdData() : this(new())
    {
    }

    public AndroidAdDataFyber AndroidAdDataFyber { get; set; } = androidAdDataFyber;
}

/// <summary>The same for one of them.</summary>
public sealed class AndroidAdDataFyber(int appId, string clientSecurityToken)
{
    public AndroidAdDataFyber() : this(0, "")
    {
    }

    public int AppId { get; set; } = appId;

    /// <summary>A secret: it belongs in no log.</summary>
    public string ClientSecurityToken { get; set; } = clientSecurityToken;
}
