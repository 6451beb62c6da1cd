namespace Pavuro.Model;

/// <summary>What a client knows about its session when it joins.</summary>
[Flags]
public enum JoinSessionFlags
{
    None = 0,
    IsOnSite = 1 << 0,
    IsFirstTimeSession = 1 << 1,
    IsReturning = 1 << 2,
    IsReturningAsSignedUp = 1 << 3,
}
