namespace Kestrum.Online;

/// <summary>Why something could not be done. The numbers are what players read out when they ask for help, so they stay.</summary>
public enum OnlineTrouble
{
    /// <summary>The address or the password cannot be one.</summary>
    InvalidEmailFormat = 1001,
    WrongPassword = 1002,
    NoSuchAccount = 1003,
    AccountAlreadyExists = 1004,
    TooManyTries = 1005,
    SessionExpired = 1006,
    ProviderRefused = 1007,

    /// <summary>Somebody else has written meanwhile.</summary>
    HasChanged = 1008,
    CloudFull = 1009,
    CloudUnreadable = 1010,

    /// <summary>Of a new password.</summary>
    WeakPassword = 1011,

    /// <summary>Too many ask, or one asks too much.</summary>
    TooBusy = 1012,

    Offline = 2001,
    TimedOut = 2002,
    Cancelled = 2003,
    NoService = 2004,

    /// <summary>Others could read what is sent there.</summary>
    UnsafeLine = 2005,

    /// <summary>The answer never came: the old password may count, or the new one.</summary>
    PasswordUnsure = 2006,
    OperationFailed = 2048,
}

/// <summary>Says nothing about who asked or with what, so that it may be written to a log.</summary>
public sealed class OnlineException(OnlineTrouble trouble, Exception? cause = null) : Exception($"{trouble} ({(int)trouble})", cause)
{
    public OnlineTrouble Trouble => trouble;
}
