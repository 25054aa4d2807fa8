/*
 * Names the sign-in states; Not is zero, hence the default.
 */
namespace Kestrum;

public enum ESignInStatus { Not, EmailVSRA, GoogleSignIn }
